/*
 * Gives a candy its part in matching and in being collected. A finished swap, a landing or a delay
 * leads to CheckLocalMatches, which hands the matches to the board's resolver. TakeDamage counts
 * health down and, at the last point, passes the candy to a gift wrap or to its goal.
 */
#include "game/match3/pieces/Candy.h"

#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/CollectionFlights.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/GiftWraps.h"
#include "game/match3/board/LevelGoals.h"
#include "game/match3/board/MatchResolver.h"
#include "game/match3/matching/MatchSearch.h"
#include "game/match3/pieces/DamageOrigin.h"
#include "game/match3/pieces/MatchMotionSettings.h"

namespace Rivoze::Source::Match3 {

void Candy::WhenEnabled() {
    Swappable::WhenEnabled();
    ResetWaitForMatches();
}

void Candy::WhenDisabled() {
    Swappable::WhenDisabled();
    ResetWaitForMatches();
}

void Candy::CheckLocalMatches(int moveNumber, float delay, std::optional<std::vector<Match>> filteredMatches,
                              bool isPlayerMatch) {
    if (!Object().IsActive()) return;
    // Just the newest waiting check survives. The routine comes back here with delay 0 and reads
    // the move count after the wait, so the moveNumber given here is not used on this path.
    if (delay > 0) {
        ResetWaitForMatches();
        delayMatchCheckCoroutine =
            Start(DelayCheckLocalMatches(delay, std::move(filteredMatches), isPlayerMatch));
        return;
    }
    board->matchResolver.HandleMatches(
        moveNumber, filteredMatches ? *filteredMatches : board->matchSearch.GetLocalMatches(this),
        isPlayerMatch);
}

Engine::Routine Candy::DelayCheckLocalMatches(float delay, std::optional<std::vector<Match>> filteredMatches,
                                              bool isPlayerMatch) {
    co_await Engine::Seconds(delay);
    CheckLocalMatches(board->movesPlayed, 0, std::move(filteredMatches), isPlayerMatch);
}

void Candy::OnLandImpactAnimComplete() {
    PlayIdleAnim();
    CheckLocalMatches(board->movesPlayed, 0, {}, false);
}

void Candy::PlayLandedSound() {
    constexpr float together = 0.3f;
    const Tile* below = board->grid.GetTile(x, y - 1);
    // Silent if the tile below fell at most 0.3 earlier: with 10.0 below, a fall at 10.2 is silent
    // and one at 10.5 sounds.
    if (!below || below->lastFallTime < lastFallTime - together) Swappable::PlayLandedSound();
}

void Candy::OnSwapComplete() { CheckLocalMatches(board->movesPlayed + 1, 0, {}, true); }

bool Candy::TakeDamage(int moveNumber, Engine::Name dmgOrigin, bool) {
    if (--currentHP > 0) {
        UpdateSprite();
        PlayDamagedAnim();
        PlayDamageSound();
        return false;
    }
    SetDamageLock(Locks::mortality, true);
    PlayDestroyedSound();

    // A candy taken by a gift wrap ends here, without a flight to the goal.
    if (board->giftWraps.Collect(*this, 0, moveNumber)) return true;
    board->goals.UpdateActiveGoals();
    if (board->goals.IsTopBarGoal(this)) {
        Engine::Haptics::Current().Play(destroyedVibration);
        // Those of one match follow each other instead of flying as one.
        const float delay = 0.02f * static_cast<float>(board->collection.GetNumFlyingCandies(color));
        // Three of its colour in flight give 0.06, up to the cap. Hits of another origin fly at
        // once.
        const bool isMatched = dmgOrigin == DamageOrigin::Match(color);
        board->collection.CollectCandy(
            *this, isMatched ? std::clamp(delay, 0.0f, MatchMotionSettings::ExitTriggerMaxDelay) : 0);
    }
    return true;
}

void Candy::UpdateGameState(GameState& state) {
    state.AddCandy(color);
    if (board->IsBonusModeActive() || board->IsGameOver()) state.AddCandyBonusMode(color);
}

}  // namespace Rivoze::Source::Match3
