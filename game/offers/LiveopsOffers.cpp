#include "game/offers/LiveopsOffers.h"

#include <google/protobuf/timestamp.pb.h>

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/core/Clock.h"
#include "engine/storage/FileUtils.h"
#include "game/offers/OfferExecutor.h"
#include "game/server/GameInitializer.h"
#include "game/store/Shop.h"
#include "game/ui/GenericTimer.h"
#include "liveops/core/logging/DezoLogger.h"
#include "localization/Localization.h"
#include "platform/accounts/PlatformPlayer.h"
#include "platform/analytics/IAnalytics.h"
#include "platform/core/VuderazPlatform.h"
#include "protocol/Timestamps.h"

namespace Game {
namespace {

using namespace VUV::Liveops;
using Vuderaz::Platform::VuderazPlatform;

// The file says the same as the service would.
struct RemoteConfigFile : LiveopsRemoteConfig {
    static auto Fields() {
        using Own = RemoteConfigFile;
        return Engine::Members<&Own::enable, &Own::gameId, &Own::apiToken, &Own::analyticsWhiteList,
                               &Own::featureFlags>();
    }
};

// Goes with the platform, which it asks through.
struct OffersOfVisit {
    std::unique_ptr<LiveOpsSDK> sdk;
};

// Pages speak the player's language, which the service knows by another name where it is English.
std::string LanguageOfPages() {
    const std::string& id = Vuderaz::Localization::Localization::Instance().GetSelectedLanguageId();
    return id == "en" ? "en-us" : id;
}

void Fetch(VuderazPlatform& platform) {
    auto* visit = platform.Find<OffersOfVisit>();
    if (visit == nullptr) visit = &platform.Add<OffersOfVisit>();
    // The last one goes first: it would follow each tap as well.
    visit->sdk.reset();
    visit->sdk = BuildLiveops(platform).WithOffers(OffersOfGame()).Build();
    if (!visit->sdk) return;
    visit->sdk->Initialize();
    visit->sdk->Offers()->GetOffers();
}

}  // namespace

LiveopsSDKBuilder BuildLiveops(VuderazPlatform& platform) {
    auto logger = std::make_shared<Vuderaz::DezoLogger::DezoLogger>();
    logger->logLevel = Vuderaz::Logging::LogLevel::Warning;
    return LiveopsSDKBuilder(
        {platform.Get<Vuderaz::Platform::IPlatformNetworking>(),
         platform.Get<Vuderaz::Platform::Analytics::IAnalytics>(),
         Engine::FileUtils::LoadJsonFile<RemoteConfigFile>("configuration/LiveopsRemoteConfig")
             .value_or(RemoteConfigFile()),
         platform.Get<Vuderaz::Platform::PlatformPlayer>().AccountId(), std::move(logger)});
}

Offers::OffersOptions OffersOfGame() {
    using Core::AssetLoader::AssetType;
    // An offer whose page forgot a picture is still worth seeing.
    return {.gameExecutor = std::make_shared<OfferExecutor>(),
            .apiUrl = liveAddress,
            .language = LanguageOfPages,
            .fallbackObjects = {{AssetType::Sprite, Engine::Name("things/gift-box-3")}},
            .countdown = {
                .byOwnClock =
                    [](Engine::DateTime moment) { return GameInitializer::Instance().ByOwnClock(moment); },
                .write = GenericTimer::TimeSpanShort}};
}

LiveopsOffers::List LiveopsOffers::Current() const {
    List current = offers;
    const Engine::DateTime now = Engine::Clock::Current().UtcNow();
    std::erase_if(current, [&](const auto& offer) { return !offer->enabled || EndOf(*offer) <= now; });
    return current;
}

Engine::DateTime LiveopsOffers::EndOf(const Offers::Offer& offer) {
    return GameInitializer::Instance().ByOwnClock(Protocol::ToTimestamp(offer.endDate));
}

void LiveopsOffers::Take(List newOffers) {
    offers = std::move(newOffers);
    changed();
}

void OffersAtHome::FirstFrame() {
    if (!platform) return;
    Offers::OffersEvents::OnOffersUpdated.Subscribe(
        Engine::Handle<OffersAtHome>(this),
        [](const LiveopsOffers::List& offers) { LiveopsOffers::Instance().Take(offers); });
    // Their prices are the shop's, and so they come after whatever is new there.
    Shop::Instance().contentChanged.Subscribe(Engine::Handle<OffersAtHome>(this), [] {
        if (platform) Fetch(*platform);
    });
}

}  // namespace Game
