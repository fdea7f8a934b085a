#include "game/match3/blockers/ReleasingBlock.h"

#include "game/match3/board/GameBoard.h"
#include "game/match3/board/ReleasedGoals.h"

namespace Rivoze::Source::Match3 {

bool ReleasingBlock::TakeDamage(int moveNumber, Engine::Name dmgOrigin, bool onTileExit) {
    if (!MultiSpecialBlock::TakeDamage(moveNumber, dmgOrigin, onTileExit)) return false;
    if (!content) return true;
    for (const auto& point : spawnPoints) board->releasedGoals.Release(*content, point->Position());
    return true;
}

}  // namespace Rivoze::Source::Match3
