#include "game/startup/ConfigurationManagerHandler.h"

#include "engine/core/Journal.h"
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
    const auto fetching = configuration.FetchFromRemote();
    const Engine::Result<ConfigurationManager::Scopes> scopes = co_await fetching;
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

void ConfigurationManagerHandler::Initialize(ConfigurationManager* configuration,
                                             const std::function<void()>& loaded) {
    if (!configuration) {
        return Engine::LogError(
            "[Configuration Manager Handler] Could not load Configs as the configuration object was null.");
    }
    Load(*configuration, &ConfigurationManagerHandler::vellocConfig, "Velloc", loaded);
    Load(*configuration, &ConfigurationManagerHandler::offersConfig, "Offers", loaded);
}

namespace {

using Vuderaz::Platform::ServiceCommands;

ServiceCommands::Outcome LoadAll(Vuderaz::Platform::VuderazPlatform& platform) {
    const auto loaded = std::make_shared<int>(0);
    ConfigurationManagerHandler::Instance().Initialize(platform.Find<ConfigurationManager>(),
                                                       [loaded] { ++*loaded; });
    Engine::Wait answers = Engine::Seconds(1);
    co_await answers;
    co_return Engine::Json{{"loaded", *loaded}};
}

}  // namespace

void ConfigurationManagerHandler::AddTo(ServiceCommands& commands,
                                        Vuderaz::Platform::VuderazPlatform& platform) {
    commands.Add("configuration-records",
                 {{"load", [&platform](const ServiceCommands::Words&) { return LoadAll(platform); }}});
}

}  // namespace Game
