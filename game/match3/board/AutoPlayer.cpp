/*
 * Plays the level from a routine that waits until the board is ready, pauses briefly and makes a
 * move in the manner of its skill. Moves go through `board.input`, whose answer tells whether one
 * was accepted, and candidates are tried in turn until one is. While the routine runs, it can also
 * pay for continues out of the number given at the start.
 */
#include "game/match3/board/AutoPlayer.h"

#include <limits>

#include "engine/core/Random.h"
#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/BoardPieces.h"
#include "game/match3/board/BoardRest.h"
#include "game/match3/board/BoardScene.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/MoveJudge.h"
#include "game/match3/board/Shuffle.h"
#include "game/match3/board/SwapInput.h"
#include "game/match3/board/SwapSearch.h"
#include "game/match3/pieces/Combo.h"
#include "game/match3/pieces/Powerup.h"
#include "game/state/GlobalManager.h"

namespace Rivoze::Source::Match3 {

namespace {

// Scores are only compared with each other, so just their order matters. Types without a case rank
// between `TNT` and `WingedBomb`.
int PairScore(PowerupType type) {
    switch (type) {
        case PowerupType::ColorOrb: return 500;
        case PowerupType::TNT: return 300;
        case PowerupType::WingedBomb: return 25;
        default: return 50;
    }
}

}  // namespace

void AutoPlayer::Start(Skill skill, int freeContinues) {
    // Ends an earlier routine, so that two never play the same board.
    Stop();
    continuesLeft = freeContinues;
    autoPlayerCoroutine = board.Start(AutoPlayerCoroutine(skill));
}

void AutoPlayer::CheckEnableAutoPlay() {
    if (Game::GlobalManager::Instance().IsAutoPlayOn()) Start(Skill::Usual, std::numeric_limits<int>::max());
}

bool AutoPlayer::TakesContinue() {
    // A player that has been stopped uses up no continue, and a count of 0 stays there.
    if (!autoPlayerCoroutine.IsRunning() || continuesLeft == 0) return false;
    --continuesLeft;
    return true;
}

bool AutoPlayer::IsReady() const {
    return board.gameScene->gameState == M3GameStates::Playing && board.rest.IsPlayersTurn();
}

Engine::Routine AutoPlayer::AutoPlayerCoroutine(Skill skill) {
    while (true) {
        while (!IsReady()) co_await Engine::NextFrame();
        co_await Engine::Seconds(0.25);
        // Asked again because the board may have changed during the pause. If the shuffle check
        // returns true, this turn makes no move either.
        if (!IsReady() || board.shuffle.CheckShuffleLevel()) continue;
        switch (skill) {
            case Skill::Weak: MakeAnyMove(); break;
            case Skill::Usual: MakeUsualMove(); break;
            case Skill::Good: MakeBestMove(); break;
        }
        co_await Engine::NextFrame();
    }
}

bool AutoPlayer::PlayFirstOf(const std::vector<PossibleSwap>& swaps) {
    // Stops at the first swap that the input accepts, so at most one is made.
    return std::ranges::any_of(swaps, [&](const PossibleSwap& swap) {
        return board.input.Swap(swap.tileA->GetCoord(), swap.tileB->GetCoord());
    });
}

void AutoPlayer::MakeAnyMove() {
    auto swaps = board.swapSearch.DetectPossibleSwaps();
    Engine::ListShuffle::Shuffle(swaps);
    if (PlayFirstOf(swaps)) return;
    if (const Powerup* powerup = board.pieces.GetRandomPowerup()) board.input.Tap(powerup->GetCoord());
}

void AutoPlayer::MakeUsualMove() {
    if (CombinePowerups()) return;
    const auto powerups = board.pieces.GetPowerups();
    // A lone special piece is tapped at once about one time in five. Otherwise swaps come first,
    // and taps only if none is accepted.
    const bool isImpatient = powerups.size() == 1 && Engine::Randoms::Current().play.Int(5) == 0;
    if (!isImpatient && PlayFirstOf(board.swapSearch.DetectPossibleSwaps())) return;
    // Some may have nothing to do just now.
    for (const Powerup* powerup : powerups) {
        if (board.input.Tap(powerup->GetCoord())) return;
    }
}

void AutoPlayer::MakeBestMove() {
    auto moves = MoveJudge(board).Moves();
    // Stable, so moves of equal worth stay in the order in which the judge lists them.
    std::ranges::stable_sort(moves, std::greater(), &JudgedMove::worth);
    for (const auto& [from, to, worth] : moves) {
        // Equal cells stand for a tap, two different ones for a swap.
        if (from == to ? board.input.Tap(from) : board.input.Swap(from, to)) return;
    }
}

bool AutoPlayer::CombinePowerups() {
    Powerup *best = nullptr, *partner = nullptr;
    const bool isWithoutCandies = board.pieces.GetCandies().empty();
    for (Powerup* powerup : board.pieces.GetPowerups()) {
        for (const Coord side : {Coord{-1, 0}, Coord{0, 1}, Coord{1, 0}, Coord{0, -1}}) {
            const Coord cell = powerup->GetCoord() + side;
            Powerup* neighbor = board.grid.GetPowerup(cell.x, cell.y);
            if (!neighbor || neighbor->DamageLocked() || powerup->DamageLocked() ||
                board.grid.IsCovered(*neighbor))
                continue;
            // Only the first piece of a pair is scored. A `ColorOrb` beside a `TNT` gives 500 seen
            // from the orb and 300 from the other, so the orb is the one that moves. On equal
            // scores the pair found earlier stays.
            if (best && PairScore(powerup->type) <= PairScore(best->type)) continue;
            const auto combo = ComboDetector::GetCombo(*powerup, *neighbor);
            // On a board without candies, a combo that needs them is passed over.
            if (isWithoutCandies && combo && combo->NeedsCandies()) continue;
            best = powerup, partner = neighbor;
        }
    }
    return best && board.input.Swap(best->GetCoord(), partner->GetCoord());
}

}  // namespace Rivoze::Source::Match3
