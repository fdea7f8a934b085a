#pragma once

namespace Vuderaz::Platform {
class ServiceCommands;
class VuderazPlatform;
}  // namespace Vuderaz::Platform

namespace Game {

// Offers, wheels, albums, blasts, the queue of actions and downloads, for whoever tries them: nothing of that
// is in the game yet but the list of offers.
void AddLiveCommands(Vuderaz::Platform::ServiceCommands& commands,
                     Vuderaz::Platform::VuderazPlatform& platform);

}  // namespace Game
