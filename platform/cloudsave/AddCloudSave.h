#pragma once

namespace Vuderaz::Platform {

class VuderazPlatform;

// Adds the player's documents, and the profile that is one of them.
void AddCloudSave(VuderazPlatform& platform);

}  // namespace Vuderaz::Platform
