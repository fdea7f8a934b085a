#include "platform/attribution/Adjust.h"

#include "platform/analytics/IAnalytics.h"
#include "platform/core/VuderazPlatformBuilder.h"

namespace Vuderaz::Platform {

VuderazPlatformBuilder& VuderazPlatformBuilder::WithAdjust() {
    return With(ServicePlace::Adjust, [](VuderazPlatform& platform) {
        if (!platform.Find<Analytics::IAnalytics>()) return;
        platform.Add<Adjust>(platform.Get<PlatformLogger>());
        platform.Report(PlatformService::Adjust);
    });
}

void Adjust::Warn() const {
    logger.LogWarning(
        "The Adjust service is being deprecated and will be completely removed in a future release. Please "
        "migrate to the Singular service.");
}

}  // namespace Vuderaz::Platform
