#pragma once

namespace Vuderaz::Platform {
class ServiceCommands;
class VuderazPlatform;
}  // namespace Vuderaz::Platform

namespace Game {

// Offers, wheels, albums, blasts, the queue of actions and downloads, for whoever tries them. Players meet
// only the offers that have a dialog of the game's: see OfferRule.
void AddLiveCommands(Vuderaz::Platform::ServiceCommands& commands,
                     Vuderaz::Platform::VuderazPlatform& platform);

}  // namespace Game
