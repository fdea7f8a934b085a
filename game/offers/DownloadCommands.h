#pragma once

namespace Vuderaz::Platform {
class ServiceCommands;
class VuderazPlatform;
}  // namespace Vuderaz::Platform

namespace Game {

// Files of any size that come in the background, for whoever tries how they do.
void AddDownloadCommands(Vuderaz::Platform::ServiceCommands& commands,
                         Vuderaz::Platform::VuderazPlatform& platform);

}  // namespace Game
