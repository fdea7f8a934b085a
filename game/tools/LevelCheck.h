#pragma once

#include <string>
#include <vector>

#include "game/match3/level/Level.h"

namespace Game {

// What makes a level impossible to play or to win, whoever plays it, each in a sentence for its designer.
// Empty for a sound level. Whether there is a first move shows only on a board.
std::vector<std::string> FaultsOf(const Rivoze::Source::Match3::Level& level);

}  // namespace Game
