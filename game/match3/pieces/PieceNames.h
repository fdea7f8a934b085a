#pragma once

#include <string>

#include "game/match3/level/PieceKinds.h"

namespace Rivoze::Source::Match3 {

class Tile;

// What a piece is called in level files: "RedCandy", "TNT", "Crate".
std::string NameOfKind(const Tile& tile);
std::string NameOfKind(CandyColor color);

}  // namespace Rivoze::Source::Match3
