#include "game/match3/movinggoals/TeddyBear.h"

#include "game/match3/board/BoardDamage.h"
#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/BoardScene.h"
#include "game/match3/board/CollectionFlights.h"
#include "game/match3/board/GameBoard.h"

namespace Rivoze::Source::Match3 {

bool TeddyBear::IsLeaving() const {
    return !board->grid.Contains(x, y - 1) || board->grid.IsFloorTile(x, y - 1);
}

void TeddyBear::EveryFrame() {
    // On a board where nothing is played it stays, or not yet: what falls while the board flies in misses it.
    if (!board || !board->IsInPlay() || board->gameScene->gameState == M3GameStates::Idle) return;
    if (IsFalling() || PositionLocked() || !IsLeaving()) return;
    SetPositionAndDamageLock(Locks::teddyBear, true);
    Start(Leave());
}

Engine::Routine TeddyBear::Leave() {
    co_await Engine::Seconds(0.02);
    GameBoard& itsBoard = *board;
    itsBoard.collection.CollectMovingGoal(*this, FlightKind::TeddyBear);
    Engine::Haptics::Current().Play(destroyedVibration);
    itsBoard.damage.RemoveTile(*this, {.showFx = true, .onDestroyAllowed = true, .onTileExit = true});
}

}  // namespace Rivoze::Source::Match3
