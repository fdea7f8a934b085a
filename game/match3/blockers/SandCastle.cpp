/*
 * Covers the block's own cells and the ring around them with sand when the last hit brings it
 * down. Each cell either has its sand refilled or gets a new element that flies in from the
 * castle.
 */
#include "game/match3/blockers/SandCastle.h"

#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/LevelGoals.h"
#include "game/match3/board/PieceMaker.h"
#include "game/match3/elements/Sand.h"

namespace Rivoze::Source::Match3 {

bool SandCastle::TakeDamage(int moveNumber, Engine::Name dmgOrigin, bool onTileExit) {
    if (!MultiSpecialBlock::TakeDamage(moveNumber, dmgOrigin, onTileExit)) return false;
    SpreadSand();
    return true;
}

void SandCastle::SpreadSand() {
    // Below what never leaves it would never be dug out.
    const auto staysClean = [this](int cellX, int cellY) {
        const Tile* piece = board->grid.GetTile(cellX, cellY);
        return board->grid.IsOpen(cellX, cellY) || (piece && piece->isLasting);
    };
    // Both ends are included: a castle 2 wide at x 3 covers columns 2 to 5, which is one more on
    // each side.
    for (int cellX = x - 1; cellX <= x + sizeX; ++cellX) {
        for (int cellY = y - 1; cellY <= y + sizeY; ++cellY) {
            if (!staysClean(cellX, cellY)) SpawnSand(cellX, cellY);
        }
    }
}

void SandCastle::SpawnSand(int cellX, int cellY) {
    constexpr int layer = -1;
    if (auto* sand = As<Sand>(board->grid.GetElementUnder(cellX, cellY))) return sand->Refill();
    Element& sand = board->maker.CreateElementTile(ElementType::Sand, cellX, cellY, Sand::fullHealth, layer);
    // Refilled sand has returned above, so the goal grows only by elements that are new on the
    // board.
    board->goals.Raise(ElementType::Sand);
    static_cast<Sand&>(sand).FlyIn(Object().LocalPosition());
}

}  // namespace Rivoze::Source::Match3
