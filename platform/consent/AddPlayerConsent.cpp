#include "platform/consent/AddPlayerConsent.h"

#include "platform/consent/DesktopConsent.h"
#include "platform/core/VuderazPlatform.h"
#include "platform/core/device/IPlatformDeviceInfo.h"

namespace Vuderaz::Platform {

void AddPlayerConsent(VuderazPlatform& platform) {
    platform.Add<PlayerConsent>(std::make_unique<DesktopConsent>(platform.Get<IPlatformDeviceInfo>()),
                                platform.Get<PlatformLogger>());
}

}  // namespace Vuderaz::Platform
