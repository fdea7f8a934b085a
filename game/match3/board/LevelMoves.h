#pragma once

#include "engine/async/Routine.h"
#include "game/match3/level/PieceKinds.h"

namespace Rivoze::Source::Match3 {

class GameBoard;

// The pairs of special pieces that players combine.
enum class ComboKind {
    TwoWing,
    WingHorizontalRocket,
    WingVerticalRocket,
    WingTNT,
    WingColorOrb,
    TwoRocket,
    RocketTNT,
    RocketColorOrb,
    TwoTNT,
    TNTColorOrb,
    TwoColorOrb,
};

// Counts moves or seconds against the level's limit.
class LevelMoves {
public:
    explicit LevelMoves(GameBoard& board) : board(board) {}

    // `notifySwapGoalsNow`: pieces that change with every move do so soon, since nothing bigger is under way.
    void PerformMove(bool notifySwapGoalsNow);
    // What more the player can buy: moves, or seconds on a level against the clock.
    int ContinueAmount() const;
    void Continue();
    // On a level against the clock.
    void StartGameTimer();
    void StopCountdownTimer() { countdown.Stop(); }

    PerKind<ComboKind, int> combos;

private:
    void CountDown();
    Engine::Routine StartCountdown();
    // Hits every piece once, so that a board without a move gets new ones.
    void BlastBoard();
    void ShowLimit() const;
    void WarnOfEnd() const;

    GameBoard& board;
    Engine::RoutineHandle countdown;
};

}  // namespace Rivoze::Source::Match3
