#pragma once

#include <array>

#include "game/match3/level/PieceKinds.h"

namespace Rivoze::Source::Match3 {

class Tile;

// The health with which each kind of piece comes onto the board, and whether elements lie over or under
// pieces.
struct StartHpData {
    static constexpr int GetMaxStartHealthElement(ElementType type) {
        return elements[static_cast<int>(type)];
    }
    static constexpr int GetMaxStartHealthMovingGoal(MovingGoalType type) {
        return movingGoals[static_cast<int>(type)];
    }
    static constexpr int GetMaxStartHealthSpecialBlock(SpecialBlockType type) {
        return specialBlocks[static_cast<int>(type)];
    }
    // 1 for any piece that isn't one of these.
    static int GetTileStartHealth(const Tile* tile);

    // 1: over the cell's piece; -1: under it.
    static constexpr int GetElementLayerByType(ElementType type) {
        return type == ElementType::CottonCandy || type == ElementType::GiftWrap ? 1 : -1;
    }

private:
    static constexpr std::array<int, 5> elements{1, 2, 1, 999, 2};
    static constexpr std::array<int, 8> movingGoals{1, 2, 3, 1, 1, 2, 3, 2};
    static constexpr std::array<int, 26> specialBlocks{3, 1, 1, 11, 4, 3, 5, 5, 1, 1, 1, 1, 1,
                                                       1, 1, 1, 1,  1, 8, 1, 5, 6, 1, 1, 1, 2};
};

}  // namespace Rivoze::Source::Match3
