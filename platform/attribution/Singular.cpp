#include "platform/attribution/Singular.h"

#include "engine/core/Format.h"
#include "platform/accounts/PlatformIdentification.h"
#include "platform/analytics/IAnalytics.h"
#include "platform/core/VuderazPlatformBuilder.h"

namespace Vuderaz::Platform {

VuderazPlatformBuilder& VuderazPlatformBuilder::WithSingular() {
    return With(ServicePlace::Singular, [](VuderazPlatform& platform) {
        platform.Add<Singular>(platform.Get<PlatformIdentification>(),
                               platform.Find<Analytics::IAnalytics>());
        platform.Report(PlatformService::Singular);
    });
}

Singular::Singular(PlatformIdentification& identification, Analytics::IAnalytics* analytics)
    : analytics(analytics),
      properties{{"iu", identification.CurrentInstall().gameInstallId}, {"fiu", identification.DeviceId()}} {
    Send("Initialize", {});
}

void Singular::SendEvent(const std::string& name) const { Send("Event", {{"name", name}}); }

void Singular::SendCustomRevenueEvent(const std::string& eventName, const std::string& currency,
                                      double amount) const {
    Send("CustomRevenueEvent",
         {{"name", eventName}, {"currency", currency}, {"amount", Engine::Format("{0}", amount)}});
}

bool Singular::SetGlobalProperty(const std::string& key, const std::string& value, bool overrideExisting) {
    if (properties.Contains(key) && !overrideExisting) return false;
    properties.Set(key, value);
    return true;
}

void Singular::Send(const std::string& event, const TextMap& parameters) const {
    if (analytics) analytics->SendEvent("singular:" + event, parameters);
}

}  // namespace Vuderaz::Platform
