#pragma once

namespace Vuderaz::Platform {

class VuderazPlatform;

void AddPlayerConsent(VuderazPlatform& platform);

}  // namespace Vuderaz::Platform
