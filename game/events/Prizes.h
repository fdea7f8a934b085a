#pragma once

#include <string>
#include <vector>

#include "game/state/RewardsManager.h"

namespace protos {
class ChestData;
}

namespace Game {

// What a prize of the server's holds, with chests opened and kinds added up.
std::vector<Gain> ContentsOf(const protos::PlayerAwards& prize);

// One that nobody has to claim: the server leaves it to the game. It turns into gains, which wait to be seen.
std::vector<Gain> BookAsGains(const protos::PlayerAwards& prize);
// One that the player has claimed, and that the server has booked as well. It counts at once.
std::vector<Gain> BookAtOnce(const protos::PlayerAwards& prize);

// Tells analytics of a chest that the player was given, and what for.
void ReportChest(const protos::ChestData& chest, const std::string& source);

}  // namespace Game
