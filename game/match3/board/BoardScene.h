#pragma once

#include <optional>
#include <string>

#include "engine/core/Math.h"
#include "game/match3/level/Goals.h"

namespace Engine {
class SceneObject;
}

namespace Rivoze::Source::Match3 {

class GameBoard;

enum class M3GameStates {
    Idle,
    Ftue,  // a lesson says what may be played
    Playing,
    BoosterClicked,  // the next tap says where it goes
    BoosterUsed,
    // From here on the level is over.
    WaitingForBoard,  // but pieces still move
    BonusMode,        // won; what is left goes off
    OutOfMoves,
    GameOver,  // on the way home
};

// What a board needs of the scene in which it is played. The board knows no other part of it.
class BoardScene {
public:
    virtual ~BoardScene() = default;

    M3GameStates gameState = M3GameStates::Idle;
    void ChangeGameState(M3GameStates state);
    // Won, not lost.
    bool IsGameFinished() const {
        return gameState == M3GameStates::BonusMode || gameState == M3GameStates::GameOver;
    }
    bool IsOver() const { return gameState >= M3GameStates::WaitingForBoard; }
    bool IsWaitingForPlayer() const {
        return gameState == M3GameStates::Idle || gameState == M3GameStates::Playing;
    }
    // Something else keeps fingers off the board, and time doesn't count.
    virtual bool IsHeldUp() const { return false; }
    // The file that the level came from.
    virtual std::string LevelName() const = 0;

    // --- The end

    // Asks whether the level has ended; with a delay, whether it has by then.
    virtual void CheckEndGame(float delay = 0) = 0;
    virtual void ShowYouWin() = 0;
    // Before its time.
    virtual void EndYouWin() = 0;
    virtual void ShowYouLose() = 0;
    // More moves are offered to a player who has none left.
    virtual void OpenNoMovesPopup() = 0;
    // The board has shown all that a won level yields.
    virtual void SetMatchLevelComplete() = 0;

    // --- The booster that the player has chosen

    virtual std::optional<BoosterType> CurrentBooster() const = 0;
    virtual void EnableBoosterMode(BoosterType type) = 0;
    // It has found its target.
    virtual void BoosterActivated() = 0;
    // The tornado needs none.
    virtual void ConsumeShuffleBooster() = 0;
    virtual void DisableBoosterMode() = 0;
};

// What stands above the board: moves or time left, and the goals, to which flies what is collected.
class BoardDisplay {
public:
    virtual ~BoardDisplay() = default;

    // A new level stands on the board.
    virtual void Init(GameBoard& board) = 0;
    virtual void ShowLimit() = 0;
    // What a won level yields, in place of the limit.
    virtual void ShowTickets(int amount) = 0;

    // Places in the world.
    virtual Engine::Vec3 LimitTextPos() const = 0;
    virtual Engine::SceneObject* TicketsTarget() = 0;
    // None when the level doesn't ask for it.
    virtual Engine::SceneObject* GoalTarget(CandyColor color) = 0;
    virtual Engine::SceneObject* GoalTarget(SpecialBlockType type) = 0;
    virtual Engine::SceneObject* GoalTarget(MovingGoalType type) = 0;
};

}  // namespace Rivoze::Source::Match3
