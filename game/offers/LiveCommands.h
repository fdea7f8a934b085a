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

// Among them wheels and the queue that shows them, albums and blasts: `PrizeCommands.cpp`.
void AddPrizeCommands(Vuderaz::Platform::ServiceCommands& commands,
                      Vuderaz::Platform::VuderazPlatform& platform);
// Files of any size that come in the background: `DownloadCommands.cpp`.
void AddDownloadCommands(Vuderaz::Platform::ServiceCommands& commands,
                         Vuderaz::Platform::VuderazPlatform& platform);

}  // namespace Game
