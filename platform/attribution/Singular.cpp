/*
 * Reports what becomes of a player, through one method, Send: the analytics get the event, if
 * there are any, and the journal gets a line with the event, the player and the global properties.
 * The constructor fills those properties first and then sends "Initialize" itself. Links take
 * another way, from the device to the handlers that the game has set.
 */
#include "platform/attribution/Singular.h"

#include "engine/core/Format.h"
#include "engine/core/Journal.h"
#include "platform/accounts/PlatformIdentification.h"
#include "platform/accounts/PlatformPlayer.h"
#include "platform/accounts/providers/Facebook.h"
#include "platform/analytics/IAnalytics.h"
#include "platform/core/VuderazPlatformBuilder.h"

namespace Vuderaz::Platform {

namespace {

// It names the player, so it stands in the log, and not on the terminal.
void Tell(const std::string& what) {
    Engine::Journal::Instance().Write(Engine::Journal::Kind::Server, "[Singular] " + what);
}

}  // namespace

VuderazPlatformBuilder& VuderazPlatformBuilder::WithSingular() {
    return With(ServicePlace::Singular, [](VuderazPlatform& platform) {
        platform.Add<Singular>(platform.Get<PlatformIdentification>(), platform.Find<Analytics::IAnalytics>(),
                               platform.Get<PlatformLogger>());
        // The callback holds a reference to the Singular that the platform keeps, so the Add above
        // has to come first.
        platform.Get<Facebook>().Init([&singular = platform.Get<Singular>()] {
            singular.ConfigureFacebookAnonID(Facebook::AnonymousId());
        });
        platform.Report(PlatformService::Singular);
    });
}

Singular::Singular(const PlatformIdentification& identification, Analytics::IAnalytics* analytics,
                   PlatformLogger logger)
    : identification(identification),
      analytics(analytics),
      logger(std::move(logger)),
      properties{{"iu", identification.CurrentInstall().gameInstallId}, {"fiu", identification.DeviceId()}} {
    // The properties are filled by now, so this first line in the log already has "iu" and "fiu".
    Send("Initialize", {});
}

void Singular::SendEvent(const std::string& name) const { Send("Event", {{"name", name}}); }

void Singular::SendCustomRevenueEvent(const std::string& eventName, const std::string& currency,
                                      double amount) const {
    Send("CustomRevenueEvent",
         {{"name", eventName}, {"currency", currency}, {"amount", Engine::Format("{0}", amount)}});
}

void Singular::ResolveLink(const SingularLinkParams& link) const {
    Tell("The player came by " + link.deepLink);
    // Each may put another in its place.
    if (const auto handler = linkHandler) handler(link);
    // A handler is called through a copy, so it lives on even if it replaces itself while it runs.
    // This copy is made after the first handler returns, so a deferred handler set there already
    // gets this link.
    if (const auto handler = deferredLinkHandler; link.isDeferred && handler) handler(link.deepLink);
}

void Singular::ConfigureFacebookAnonID(const std::string& anonId) {
    logger.LogDebug("[Singular] Loading anonID {0}", anonId);
    Send("ConfigureFBAnon", {{"anonId", anonId}, {"init", "automatic"}});
    // An empty identifier is sent but not kept, so an earlier "fbAnon" stays. The property is set
    // after Send, so it goes with later events.
    if (!anonId.empty()) SetGlobalProperty("fbAnon", anonId, true);
}

bool Singular::SetGlobalProperty(const std::string& key, const std::string& value, bool overrideExisting) {
    if (properties.Contains(key) && !overrideExisting) return false;
    properties.Set(key, value);
    return true;
}

void Singular::Send(const std::string& event, const TextMap& parameters) const {
    // The analytics get the parameters alone; the global properties stand just in the log.
    // SendEvent("win") becomes "singular:Event" with name "win" there, and "Event of player 7,
    // name=win, ..." in the journal.
    if (analytics) analytics->SendEvent("singular:" + event, parameters);
    std::string told = event + " of player " + identification.Player().AccountId();
    for (const TextMap* texts : {&parameters, &properties}) {
        for (const auto& [key, value] : *texts) told += ", " + key + '=' + value;
    }
    Tell(told);
}

}  // namespace Vuderaz::Platform
