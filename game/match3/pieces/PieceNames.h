#pragma once

#include <string>

#include "game/match3/level/PieceKinds.h"

namespace Rivoze::Source::Match3 {

class SpecialBlock;
class Tile;

// What a piece is called in level files: "RedCandy", "TNT", "Crate".
std::string NameOfKind(const Tile& tile);
std::string NameOfKind(CandyColor color);

// The piece in a kind's template. What is told there holds for all of its kind.
const Tile& OriginalOf(CandyColor color);
const Tile& OriginalOf(PowerupType type);
const Tile& OriginalOf(MovingGoalType type);
const Tile& OriginalOf(ElementType type);
const SpecialBlock& OriginalOf(SpecialBlockType type);

}  // namespace Rivoze::Source::Match3
