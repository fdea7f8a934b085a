/*
 * Counts the level's limit down, by one for each move or each second, and sets play going again
 * with a fresh amount. A move updates the counters at once and leaves delayed steps behind for the
 * pieces that change with moves. Against the clock a routine does the counting and asks for the
 * end when nothing is left.
 */
#include "game/match3/board/LevelMoves.h"

#include "engine/core/Journal.h"
#include "game/match3/board/BoardRest.h"
#include "game/match3/board/BoardScene.h"
#include "game/match3/board/EndSequences.h"
#include "game/match3/board/Explosions.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/Gifts.h"
#include "game/match3/board/Hints.h"
#include "game/match3/board/LevelGoals.h"
#include "game/match3/board/Shuffle.h"
#include "game/match3/board/SwapInput.h"
#include "game/match3/pieces/MatchMotionSettings.h"
#include "game/sound/Sfx.h"
#include "game/state/GlobalManager.h"

namespace Rivoze::Source::Match3 {

using MatchMotionSettings::RestAfterMove;

void LevelMoves::PerformMove(bool notifySwapGoalsNow) {
    board.hints.StopSuggestedMatch();
    ++board.movesPlayed;
    if (board.level->limitType == LimitType::Moves) CountDown();
    if (board.goals.CheckSwapGoalsExist()) {
        // The request is made at once, so it is pending while the move still runs. The check comes
        // 0.05 seconds after the notice to the jellyfish below; without `notifySwapGoalsNow` this
        // method schedules none.
        board.goals.AskForChange();
        if (notifySwapGoalsNow)
            board.After(RestAfterMove + 0.05f, [this] { board.goals.CheckToNotifyChangingGoalsOnMove(); });
    }
    // The lock lives in the closure, so input stays locked at least until the notice has gone out.
    board.After(RestAfterMove,
                [this, lock = board.input.LockInput("a move")] { board.goals.NotifyGoalsOnPerformMove(); });
    board.gifts.CheckPreMatchGifts();
}

void LevelMoves::CountDown() {
    board.currentLimit = std::max(board.currentLimit - 1, 0);
    WarnOfEnd();
    // Most who give up do so in their first level.
    if (Game::GlobalManager::Instance().playerData.matchLevel.Get() == 1)
        Engine::Breadcrumb("Performed Move, Remaining:" + std::to_string(board.currentLimit));
    ShowLimit();
}

void LevelMoves::WarnOfEnd() const {
    const int left = board.currentLimit;
    if (board.movesBannerAnimator && left > 0) {
        // Counted after the move: 6 or more plays ReduceMoves, 5 LowMoves5, 4 to 1 LowMoves, and 0
        // nothing.
        board.movesBannerAnimator->Play(left == 5 ? "LowMoves5" : left < 5 ? "LowMoves" : "ReduceMoves");
    }
    if (left > 0 && left <= 5) Game::PlaySFX("sfx_ui_match_low_moves");
    if (!board.hostAnimator) return;
    if (left == 5) board.hostAnimator->SetTrigger("Concerned");
    if (left == 3) board.hostAnimator->SetTrigger("Nervous");
}

void LevelMoves::ShowLimit() const { board.display->ShowLimit(); }

int LevelMoves::ContinueAmount() const { return board.level->limitType == LimitType::Moves ? 5 : 15; }

void LevelMoves::Continue() {
    board.ending.LetPlay();
    // Who was left without a move before the limit keeps what was left, and moves alone would be of no use.
    const bool isStuck = board.shuffle.IsBeyondHelp();
    // A stuck player with 3 moves left gets 5 + 3 = 8. This must come before the timer starts,
    // which with a limit of 0 would ask for the end at once.
    board.currentLimit = ContinueAmount() + (isStuck ? board.currentLimit : 0);
    if (isStuck) BlastBoard();
    board.ResetHostAnimator("Idle");
    if (board.movesBannerAnimator) board.movesBannerAnimator->Play("Idle");
    StartGameTimer();
    board.goals.BringOutMoles();
    board.hints.SuggestNextMatch();
    ShowLimit();
}

void LevelMoves::BlastBoard() {
    Game::PlaySFX("sfx_gp_booster_combo_glitterball_glitterball_explode");
    board.explosions.Explosion({.x = board.Width() / 2,
                                .y = board.Height() / 2,
                                .radius = ExplosionSettings::wholeBoard,
                                .lockBoard = true,
                                .moveNumber = board.movesPlayed});
}

void LevelMoves::StartGameTimer() {
    if (board.level->limitType != LimitType::Time) return;
    // Two countdowns at once would each take seconds off the same limit.
    countdown.Stop();
    countdown = board.Start(StartCountdown());
}

Engine::Routine LevelMoves::StartCountdown() {
    while (board.currentLimit > 0) {
        // Taken off before the wait: 15 shows as 14 at once, and 0 stays for at least a second
        // before the end is asked for.
        --board.currentLimit;
        ShowLimit();
        co_await Engine::Seconds(1);
        while (board.gameScene && board.gameScene->IsHeldUp()) co_await Engine::NextFrame();
    }
    board.rest.AskForEnd();
}

}  // namespace Rivoze::Source::Match3
