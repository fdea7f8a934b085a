#include "game/platform/ConfigurationManagerHandler.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/core/Journal.h"
#include "game/offers/OfferRecords.h"
#include "platform/configuration/ConfigurationManager.h"
#include "platform/tools/ServiceCommands.h"

namespace Game {
namespace {

using Vuderaz::Platform::Configuration::ConfigurationManager;

template <class T>
Engine::Result<T> Read(const Engine::Result<ConfigurationManager::Scopes>& scopes) {
    if (!scopes) return scopes.error();
    return scopes->begin()->second.template Parse<T>();
}

template <class T>
Engine::Task<> Load(ConfigurationManager& configuration,
                    std::optional<T> ConfigurationManagerHandler::*record, const char* name,
                    std::function<void()> loaded) {
    const Engine::Result<ConfigurationManager::Scopes> scopes = co_await configuration.FetchFromRemote();
    auto& handler = ConfigurationManagerHandler::Instance();
    const Engine::Result<T> read = Read<T>(scopes);
    if (!read) {
        handler.*record = std::nullopt;
        Engine::LogError(Engine::Describe(read.error()));
        co_return;
    }
    Engine::Log(std::string("[Configuration Manager] Loaded ") + name + " Config.");
    handler.*record = *read;
    if (loaded) loaded();
}

}  // namespace

Engine::TimeSpan ConfigurationManagerHandler::OffersConfig::Popcorn::GetTimeLeft() const {
    constexpr std::chrono::hours whole{72};
    const auto& records = OfferRecords::Instance().All();
    const auto seen = std::ranges::find_if(records, [this](const OfferRecords::Record& record) {
        return std::ranges::find(offers, record.offerId) != offers.end();
    });
    if (seen == records.end()) return whole;
    return whole - (Engine::Clock::Current().UtcNow() - seen->firstTimeView);
}

Engine::Task<> ConfigurationManagerHandler::Initialize(ConfigurationManager* configuration,
                                                       std::function<void()> loaded) {
    if (!configuration) {
        Engine::LogError(
            "[Configuration Manager Handler] Could not load Configs as the configuration object was null.");
        co_return;
    }
    const Engine::Task<> velloc =
        Load(*configuration, &ConfigurationManagerHandler::vellocConfig, "Velloc", loaded);
    const Engine::Task<> offers =
        Load(*configuration, &ConfigurationManagerHandler::offersConfig, "Offers", loaded);
    co_await velloc;
    co_await offers;
}

namespace {

using Vuderaz::Platform::ServiceCommands;

ServiceCommands::Outcome LoadAll(Vuderaz::Platform::VuderazPlatform& platform) {
    const auto loaded = std::make_shared<int>(0);
    const Engine::Task<> loading = ConfigurationManagerHandler::Instance().Initialize(
        platform.Find<ConfigurationManager>(), [loaded] { ++*loaded; });
    co_await loading;
    Engine::Json sales = Engine::Json::array();
    if (const auto& offers = ConfigurationManagerHandler::Instance().offersConfig) {
        for (const auto& sale : offers->popcornOffers) {
            const auto left = std::chrono::floor<std::chrono::seconds>(sale.GetTimeLeft());
            sales.push_back({{"offers", sale.offers}, {"secondsLeft", left.count()}});
        }
    }
    co_return Engine::Json{{"loaded", *loaded}, {"popcornSales", sales}};
}

}  // namespace

void ConfigurationManagerHandler::AddTo(ServiceCommands& commands,
                                        Vuderaz::Platform::VuderazPlatform& platform) {
    commands.Add("configuration-records",
                 {{"load", [&platform](const Engine::Words&) { return LoadAll(platform); }}});
}

}  // namespace Game
