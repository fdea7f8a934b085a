/*
 * Lets its content out at the spawn points, at most one for each, after the last hit or on
 * request.
 */
#include "game/match3/blockers/ReleasingBlock.h"

#include "game/match3/board/BoardDamage.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/ReleasedGoals.h"

namespace Rivoze::Source::Match3 {

bool ReleasingBlock::TakeDamage(int moveNumber, Engine::Name dmgOrigin, bool onTileExit) {
    if (!MultiSpecialBlock::TakeDamage(moveNumber, dmgOrigin, onTileExit)) return false;
    LetOut(static_cast<int>(spawnPoints.size()));
    return true;
}

void ReleasingBlock::LetOut(int number) {
    if (!content) return;
    for (const auto& point : spawnPoints) {
        // The smaller number wins: asked for 5 with 3 points it lets out 3, and asked for 2 it
        // uses the first 2 points.
        if (number-- > 0) board->releasedGoals.Release(*content, point->Position());
    }
}

void ReleasingBlock::CollectTeddyBears(int number) {
    LetOut(number);
    board->damage.RemoveTile(*this, {.onTileExit = true});
}

}  // namespace Rivoze::Source::Match3
