#pragma once

#include "game/match3/level/Level.h"

namespace Rivoze::Source::Match3 {

// What the board takes for granted of every level. Throws DataError with the place of what is wrong.
void CheckShape(const Level& level);

}  // namespace Rivoze::Source::Match3
