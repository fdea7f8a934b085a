#pragma once

namespace Vuderaz::Platform {
class ServiceCommands;
class VuderazPlatform;
}  // namespace Vuderaz::Platform

namespace Game {

// Wheels and the queue that shows them, albums and blasts, for whoever tries them.
void AddPrizeCommands(Vuderaz::Platform::ServiceCommands& commands,
                      Vuderaz::Platform::VuderazPlatform& platform);

}  // namespace Game
