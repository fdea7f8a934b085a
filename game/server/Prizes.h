#pragma once

#include <string>
#include <vector>

#include "game/state/RewardsManager.h"

namespace protos {
class ChestData;
class PlayerAwards;
}  // namespace protos

namespace Game {

// What a prize of the server's holds, with chests opened and kinds added up.
std::vector<Gain> ContentsOf(const protos::PlayerAwards& prize);
// One of the game's own.
protos::PlayerAwards PrizeOf(const std::vector<Gain>& contents);

// Tells analytics of a chest that the player was given, and what for.
void ReportChest(const protos::ChestData& chest, const std::string& source);

}  // namespace Game
