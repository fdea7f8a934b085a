/*
 * Adds the CloudSaveClient first, because the PlayerProfileManager is handed it, and gives both
 * the same identification, which the platform must already have.
 */
#include "platform/cloudsave/AddCloudSave.h"

#include "platform/accounts/PlatformIdentification.h"
#include "platform/cloudsave/PlayerProfileManager.h"
#include "platform/core/VuderazPlatform.h"

namespace Vuderaz::Platform {

void AddCloudSave(VuderazPlatform& platform) {
    const auto& identification = platform.Get<PlatformIdentification>();
    const auto& cloudSave =
        platform.Add<CloudSave::CloudSaveClient>(platform.Get<IPlatformNetworking>(), identification);
    platform.Add<PlayerProfileManager>(platform.Options().storagePath.string(), cloudSave, identification);
}

}  // namespace Vuderaz::Platform
