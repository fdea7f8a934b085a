#pragma once

namespace Vuderaz::Platform {
class ServiceCommands;
class VuderazPlatform;
}  // namespace Vuderaz::Platform

namespace Rivoze::Support {

// Opens the help's windows at any place, reports others, and shows what players have written.
void AddSupportCommands(Vuderaz::Platform::ServiceCommands& commands,
                        Vuderaz::Platform::VuderazPlatform& platform);

}  // namespace Rivoze::Support
