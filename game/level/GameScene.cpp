#include "game/level/GameScene.h"

#include <charconv>

#include "engine/core/EnumNames.h"
#include "engine/core/Journal.h"
#include "game/level/GameUi.h"
#include "game/match3/board/BoardRest.h"
#include "game/match3/board/BoosterEffects.h"
#include "game/match3/board/EndSequences.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/Hints.h"
#include "game/match3/board/LevelGoals.h"
#include "game/match3/board/LevelMoves.h"
#include "game/match3/board/SwapInput.h"

namespace Rivoze::Source::Match3 {

using enum M3GameStates;

void GameScene::WhenCreated() {
    BaseScene::WhenCreated();
    movesToTickets = Game::WeightedChance::Load("PowerUpTickets");
}

void GameScene::FirstFrame() {
    gameBoard->gameScene = this;
    if (!level.empty()) RestartGame(level, true);
}

void GameScene::ChangeGameState(M3GameStates state) {
    Engine::Breadcrumb("M3-GameState changed to  " + std::string(Engine::NameOf(state)) + "  from  " +
                       std::string(Engine::NameOf(gameState)));
    gameState = state;
}

void GameScene::EveryFrame() {
    switch (gameState) {
        case Ftue:
        case Playing:
        case BonusMode:
            if (!Popups().AnyPopupOpen()) gameBoard->input.HandleInput();
            break;
        case BoosterClicked: gameBoard->input.HandleInput(); break;
        default: break;
    }
}

// --- Beginning

bool GameScene::RestartGame(const std::string& name, bool flyIn) {
    ChangeGameState(Idle);
    delayCheckEndGame.Stop();
    currentBooster.reset();
    gameBoard->gameScene = this;
    if (const auto loaded = gameBoard->LoadLevel(name); !loaded) {
        Engine::LogError(Engine::Describe(loaded.error()));
        return false;
    }
    gameBoard->FlyBoardIn([this] { gameBoard->StartGame(); }, flyIn ? 0.75f : 0);
    return true;
}

bool GameScene::PlayNext() {
    int number = 0;
    std::from_chars(level.data(), level.data() + level.size(), number);
    level = std::to_string(number + 1);
    return RestartGame(level, true);
}

void GameScene::Continue() {
    delayCheckEndGame.Stop();
    ChangeGameState(Playing);
    gameBoard->moves.Continue();
}

// --- The end

void GameScene::CheckEndGame(float delay) {
    if (gameState == Playing || gameState == Ftue) {
        const bool isOver = gameBoard->currentLimit == 0 && !gameBoard->rest.IsGameInMotion();
        if (gameBoard->goals.AreComplete() || isOver) ChangeGameState(WaitingForBoard);
    }
    delayCheckEndGame.Stop();
    if (delay > 0) {
        delayCheckEndGame = Start(CheckEndLater(delay));
    } else if (gameState == WaitingForBoard && !gameBoard->rest.IsGameInMotion()) {
        LaunchGameOverSequence();
    }
}

Engine::Routine GameScene::CheckEndLater(float delay) {
    co_await Engine::Seconds(delay);
    if (gameState == WaitingForBoard && !gameBoard->rest.IsGameInMotion()) LaunchGameOverSequence();
}

void GameScene::LaunchGameOverSequence() {
    gameBoard->moves.StopCountdownTimer();
    if (gameBoard->goals.AreComplete()) {
        gameBoard->ending.CalculateLootAwarded();
        ChangeGameState(BonusMode);
        gameBoard->ending.StartYouWinSequence();
    } else {
        ChangeGameState(OutOfMoves);
        gameBoard->ending.StartOutOfMovesSequence();
    }
}

void GameScene::SetMatchLevelComplete() {
    ChangeGameState(GameOver);
    onLevelEnded(true);
    if (wonPopup) OpenPopup(wonPopup);
}

void GameScene::OpenNoMovesPopup() {
    onOutOfMoves();
    if (lostPopup) OpenPopup(lostPopup);
}

// --- Boosters

void GameScene::ChooseBooster(const std::string& type) {
    const auto wanted = Engine::ValueNamed<BoosterType>(type);
    if (!wanted || gameState != Playing || !gameBoard->boosters.CanUseBooster()) return;
    currentBooster = wanted;
    ChangeGameState(BoosterClicked);
    gameBoard->hints.StopSuggestedMatch();
    if (*wanted != BoosterType::Tornado) return;
    BoosterActivated();
    gameBoard->boosters.UseTornado();
}

void GameScene::DisableBoosterMode() {
    currentBooster.reset();
    ChangeGameState(Playing);
}

}  // namespace Rivoze::Source::Match3
