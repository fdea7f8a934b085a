#pragma once

#include <optional>

#include "game/match3/level/PieceKinds.h"
#include "game/rules/WeightedChance.h"
#include "game/scenes/BaseScene.h"

namespace Rivoze::Source::Match3 {

class GameBoard;
class GameUi;

enum class M3GameStates {
    Idle,
    Ftue,
    Playing,
    BoosterClicked,
    BoosterUsed,
    WaitingForBoard,
    BonusMode,
    OutOfMoves,
    GameOver,
};

// The scene in which one level is played. It decides when the player may touch the board and when the level
// has ended.
class GameScene : public Game::BaseScene {
public:
    static auto Fields() {
        return BaseScene::Fields() +
               Engine::Members<&GameScene::gameBoard, &GameScene::gameUi, &GameScene::level,
                               &GameScene::wonPopup, &GameScene::lostPopup>();
    }
    static auto Operations() {
        return BaseScene::Operations() + Engine::Members<&GameScene::ChooseBooster>();
    }

    Engine::Handle<GameBoard> gameBoard;
    Engine::Handle<GameUi> gameUi;
    // The one that the scene begins with, if any.
    std::string level;

    M3GameStates gameState = M3GameStates::Idle;
    void ChangeGameState(M3GameStates state);
    // Won, not lost.
    bool IsGameFinished() const {
        return gameState == M3GameStates::BonusMode || gameState == M3GameStates::GameOver;
    }
    bool IsWaitingForPlayer() const {
        return gameState == M3GameStates::Idle || gameState == M3GameStates::Playing;
    }

    // Loads a level and begins it. False when there is no such level.
    bool RestartGame(const std::string& name, bool flyIn);
    // The level after this one; false when there is none.
    bool PlayNext();
    // Extra moves were bought.
    void Continue();

    // Asks whether the level has ended; with a delay, whether it has by then.
    void CheckEndGame(float delay = 0);
    void SetMatchLevelComplete();

    // --- Boosters

    void ChooseBooster(const std::string& type);
    std::optional<BoosterType> CurrentBooster() const { return currentBooster; }
    void BoosterActivated() { ChangeGameState(M3GameStates::BoosterUsed); }
    void DisableBoosterMode();

    void OpenNoMovesPopup();
    // What each special piece left on the board is worth.
    Game::WeightedChance movesToTickets;

    Engine::Event<bool> onLevelEnded;
    Engine::Event<> onOutOfMoves;

    void WhenCreated() override;
    void FirstFrame() override;
    void EveryFrame() override;

private:
    void LaunchGameOverSequence();
    Engine::Routine CheckEndLater(float delay);

    Engine::Template<Game::Popup> wonPopup, lostPopup;
    Engine::RoutineHandle delayCheckEndGame;
    std::optional<BoosterType> currentBooster;
};

}  // namespace Rivoze::Source::Match3
