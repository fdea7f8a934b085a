/*
 * Answers each hit by sending one item towards the goal, as long as the goal lacks more than is
 * already in the air. The need is worked out anew each time, so the block keeps no tally of its
 * own.
 */
#include "game/match3/blockers/GoalDispenser.h"

#include "game/match3/board/BoardDamage.h"
#include "game/match3/board/BoardPieces.h"
#include "game/match3/board/CollectionFlights.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/LevelGoals.h"
#include "game/match3/pools/PoolSets.h"

namespace Rivoze::Source::Match3 {

// With 10 remaining and 3 of this flight in the air, 7 are needed. Without a goal for this type it
// is 0, and hits do nothing.
int GoalDispenser::NumNeeded() const {
    const CollectSpecialBlockGoal* goal = board->goals.GetGoal(type);
    return goal ? goal->NumRemaining(board->gameState) - board->collection.Count(flight) : 0;
}

bool GoalDispenser::TakeDamage(int, Engine::Name, bool) {
    const int needed = NumNeeded();
    if (needed <= 0) return false;
    Send();
    PlayDamageSound();
    Engine::Haptics::Current().Play(damagedVibration);
    PlayAnimation(damagedAnimationName);
    SpecialBlock::ShowExplosionFx();
    // `needed` was read before `Send`, so 1 means that the item just sent was the last.
    if (needed == 1) Finish();
    return false;
}

void GoalDispenser::Send() {
    constexpr float flightDepth = -10;
    FlyingObject& flyer = board->flyingObjectPools->Take(item);
    const Engine::Vec3 from = (spawnRoot ? *spawnRoot : Object()).Position();
    flyer.Object().SetPosition({from.x, from.y, flightDepth});
    board->collection.CollectSpecialBlock(flyer, type, flight, y);
}

void GoalDispenser::Finish() {
    PlayDestroyedSound();
    if (farewell.Empty()) return SetSpecialBlocksComplete();
    // This block may be among those removed, so the loop reads neither `board` nor `farewell` from
    // it.
    GameBoard& itsBoard = *board;
    const Engine::Name effect = farewell;
    for (SpecialBlock* block : itsBoard.pieces.GetSpecialBlocks(type)) {
        itsBoard.ShowEffect(effect, *block);
        itsBoard.damage.RemoveTile(*block, {.onTileExit = true});
    }
}

}  // namespace Rivoze::Source::Match3
