#pragma once

namespace Vuderaz::Platform {

class VuderazPlatform;

void AddPlayerConsent(VuderazPlatform& platform);
// For games that collect by other means than the platform's, and ask by themselves.
void AddDisabledPlayerConsent(VuderazPlatform& platform);

}  // namespace Vuderaz::Platform
