#pragma once

#include <string>

namespace Vuderaz::Platform {

class VuderazPlatform;

// Adds who plays, as the device remembers them.
// Earlier analytics may have given this install a name, by which they knew the game.
void AddIdentification(VuderazPlatform& platform, const std::string& legacyVireoAppId);
// Adds the account manager, and signs the player in unless the platform's options say otherwise. How that
// went is told by the platform.
void AddAccounts(VuderazPlatform& platform);

}  // namespace Vuderaz::Platform
