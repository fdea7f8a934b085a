#pragma once

#include <cstdlib>
#include <optional>

#include "game/level/LevelEntryScene.h"
#include "game/level/LevelFinish.h"
#include "game/level/LevelReport.h"
#include "game/match3/level/PieceKinds.h"

namespace Rivoze::Source::Match3 {

class BoosterBar;
class GameBoard;
class GameUi;
class Match3FtueManager;
class Level;

enum class M3GameStates {
    Idle,
    Ftue,  // a lesson says what may be played
    Playing,
    BoosterClicked,  // the next tap says where it goes
    BoosterUsed,
    WaitingForBoard,  // the level has ended, but pieces still move
    BonusMode,        // won; what is left goes off
    OutOfMoves,
    GameOver,  // on the way home
};

// The scene in which one level is played. It decides when the player may touch the board and when the level
// has ended, and opens the dialogs around it.
class GameScene : public LevelEntryScene {
public:
    static auto Fields() {
        using Self = GameScene;
        return LevelEntryScene::Fields() +
               Engine::Members<&Self::gameBoard, &Self::gameUi, &Self::boosterBar, &Self::ftueManager,
                               &Self::level, &Self::settingsPopup, &Self::quitLevelPopup, &Self::noMovesPopup,
                               &Self::confirmLosePopup, &Self::buyBoostersPopup, &Self::m3YouWinPopup,
                               &Self::m3YouLosePopup>();
    }
    static auto Operations() {
        using Self = GameScene;
        return LevelEntryScene::Operations() +
               Engine::Members<&Self::ChooseBooster, &Self::ConsumeShuffleBooster, &Self::OpenSettings>();
    }

    Engine::Handle<GameBoard> gameBoard;
    Engine::Handle<GameUi> gameUi;
    Engine::Handle<BoosterBar> boosterBar;
    // Gives the lessons of the first levels. A scene without one has none.
    Engine::Handle<Match3FtueManager> ftueManager;
    // The one being played, by its file's name. A scene that names none begins with the player's next one.
    std::string level;
    // For tools: the scene begins with this one instead, and the player's progress plays no part.
    std::shared_ptr<Level> practiceLevel;
    bool practiceHasLesson = false;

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
    bool RestartGame(const std::string& name, bool flyIn, bool withLesson = false);
    void RestartGame(std::shared_ptr<Level> newLevel, bool flyIn, bool withLesson = false);
    // Extra moves were bought.
    void Continue();

    // --- The end

    // Asks whether the level has ended; with a delay, whether it has by then.
    void CheckEndGame(float delay = 0);
    // The board has shown all that a won level yields.
    void SetMatchLevelComplete();
    // The player accepts the loss: the bet selector offers another try.
    void ConfirmLosePopup();
    // The player goes home from a lost level, or gives up while playing.
    void LeaveLevel(bool quits);

    // --- Boosters

    void EnableBoosterMode(BoosterType type);
    // The same by name, where the board allows it.
    void ChooseBooster(const std::string& type);
    std::optional<BoosterType> CurrentBooster() const { return currentBooster; }
    // It has found its target.
    void BoosterActivated();
    // The tornado needs none.
    void ConsumeShuffleBooster();
    void DisableBoosterMode();
    void OnBoosterPurchased(BoosterType type) { ++boostersPurchased[type]; }

    // Booster mode began or ended: `CurrentBooster` tells which.
    Engine::Event<> onBoosterModeChanged;
    // To be paid for by whoever offered it.
    Engine::Event<BoosterType> onBoosterUsed;
    // In lessons they are.
    bool AreBoostersFree() const;

    PerKind<BoosterType, int> boostersPurchased, boostersUsed;

    // --- Dialogs. Each opener gives what it opened, to be set up; none when it can't open now.

    void OpenSettings();
    Game::Popup* OpenQuitPopup() { return Open(quitLevelPopup); }
    void OpenNoMovesPopup();
    Game::Popup* OpenConfirmLosePopup() { return Open(confirmLosePopup); }
    Game::Popup* OpenBuyBoosterPopup() { return Open(buyBoostersPopup); }
    Game::Popup* OpenM3YouWinPopup() { return Open(m3YouWinPopup); }
    Game::Popup* OpenM3YouLosePopup() { return Open(m3YouLosePopup); }

    Engine::Event<bool> onLevelEnded;
    Engine::Event<> onOutOfMoves;

    void WhenCreated() override;
    void FirstFrame() override;
    void EveryFrame() override;

protected:
    Engine::Task<Engine::Result<>> OpenLevel(int bet) override;
    void BeginLevel() override;

private:
    void EnterLevel(bool flyIn);
    bool IsLessonDue() const;
    int LevelNumber() const { return std::atoi(level.c_str()); }
    void BeginLesson();
    void LaunchGameOverSequence();
    void CountWin();
    Engine::Routine CheckEndLater(float delay);
    // Once the level's result can be shown there.
    Engine::Routine TransitionToBusinessScene(Engine::Task<> levelEnded);

    PopupTemplate settingsPopup, quitLevelPopup, noMovesPopup, confirmLosePopup, buyBoostersPopup,
        m3YouWinPopup, m3YouLosePopup;
    Engine::RoutineHandle delayCheckEndGame;
    LevelReport report{*this};
    std::optional<LevelFinish> finish;  // of the level being played
    std::optional<BoosterType> currentBooster;
};

}  // namespace Rivoze::Source::Match3
