#pragma once

namespace Vuderaz::Platform {

class VuderazPlatform;

// Adds who plays, as the device remembers them.
void AddIdentification(VuderazPlatform& platform);
// Adds the account manager, and signs the player in unless the platform's options say otherwise. How that
// went is told by the platform.
void AddAccounts(VuderazPlatform& platform);

}  // namespace Vuderaz::Platform
