/*
 * Puts a retired attribution service on the platform when there are analytics, and lets its calls
 * lead to nothing but one breadcrumb.
 */
#include "platform/attribution/Adjust.h"

#include <utility>

#include "engine/core/Journal.h"
#include "platform/analytics/IAnalytics.h"
#include "platform/core/VuderazPlatformBuilder.h"

namespace Vuderaz::Platform {

VuderazPlatformBuilder& VuderazPlatformBuilder::WithAdjust() {
    return With(ServicePlace::Adjust, [](VuderazPlatform& platform) {
        if (!platform.Find<Analytics::IAnalytics>()) return;
        platform.Add<Adjust>();
        platform.Report(PlatformService::Adjust);
    });
}

void Adjust::Warn() const {
    // The exchange sets the flag and gives back its old value, so the first call gets past and
    // later ones return.
    if (std::exchange(hasWarned, true)) return;
    // Not for the terminal: whoever plays can't do anything about it.
    Engine::Breadcrumb(
        "The Adjust service is being deprecated and will be completely removed in a future release. Please "
        "migrate to the Singular service.");
}

}  // namespace Vuderaz::Platform
