/*
 * Counts hits, shows a sprite for each count, and releases popcorn when the count reaches the
 * number of sprites. Hits are ignored while the level needs no more than is already collected, on
 * the board or on its way.
 */
#include "game/match3/blockers/PopcornBucket.h"

#include "game/match3/board/BoardPieces.h"
#include "game/match3/board/CollectionFlights.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/LevelGoals.h"
#include "game/match3/board/ReleasedGoals.h"

namespace Rivoze::Source::Match3 {

void PopcornBucket::WhenEnabled() {
    MultiSpecialBlock::WhenEnabled();
    numHits = 0;
}

int PopcornBucket::NumNeeded() const {
    const CollectMovingGoal* goal = board->goals.GetGoal(MovingGoalType::Popcorn);
    if (!goal) return 0;
    // With 5 remaining, 2 on the board and 1 on its way, 2 are needed.
    return goal->NumRemaining(board->gameState) -
           board->pieces.NumMovingGoalsOnBoard(MovingGoalType::Popcorn) -
           board->collection.Count(FlightKind::SpawningPopcorn);
}

bool PopcornBucket::TakeDamage(int, Engine::Name, bool) {
    if (!IsAskedFor()) return false;
    Engine::Haptics::Current().Play(damagedVibration);
    ++numHits;
    // With three sprites, the first two hits show sprites 1 and 2, and the third resets the count
    // to 0. So `numHits` stays a valid index for `UpdateSprite`.
    if (numHits < spriteByHitIndex.size()) {
        PlayDamageSound();
        PlayDamagedAnim();
    } else {
        numHits = 0;
        SpawnPopcorn();
    }
    UpdateSprite();
    return false;
}

void PopcornBucket::SpawnPopcorn() {
    PlayDestroyedSound();
    PlayAnimation("Release");
    for (const auto& root : popcornRoots) {
        // Asked again at each root, so that the rest stay empty once the need is met.
        if (IsAskedFor()) board->releasedGoals.Release(MovingGoalType::Popcorn, root->Position());
    }
    if (!IsAskedFor()) SetSpecialBlocksComplete();
}

void PopcornBucket::UpdateSprite() {
    if (spriteRenderer) spriteRenderer->SetSprite(spriteByHitIndex[numHits]);
}

void PopcornBucket::PlayCompletedAnim() {
    numHits = 0;
    if (spriteRenderer) spriteRenderer->SetSprite(completedSprite);
    MultiSpecialBlock::PlayCompletedAnim();
}

void PopcornBucket::SetDamageLock(Engine::Name lockName, bool locked) {
    if (lockName == Locks::completed) MultiSpecialBlock::SetDamageLock(lockName, locked);
}

}  // namespace Rivoze::Source::Match3
