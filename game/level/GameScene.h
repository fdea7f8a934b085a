#pragma once

#include <cstdlib>
#include <optional>

#include "engine/core/Tokens.h"
#include "game/level/LevelEntryScene.h"
#include "game/level/LevelFinish.h"
#include "game/level/LevelReport.h"
#include "game/match3/board/BoardScene.h"

namespace Rivoze::Source::Match3 {

class BoosterBar;
class GameBoard;
class GameUi;
class Match3FtueManager;
class Level;
class Scenery;

// The scene in which one level is played. It decides when the player may touch the board and when the level
// has ended, and opens the dialogs around it.
class GameScene : public LevelEntryScene, public BoardScene {
public:
    static auto Fields() {
        using Self = GameScene;
        return LevelEntryScene::Fields() +
               Engine::Members<&Self::gameBoard, &Self::gameUi, &Self::boosterBar, &Self::ftueManager,
                               &Self::scenery, &Self::level>();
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
    Engine::Handle<Scenery> scenery;
    // The one being played, by its file's name. A scene that names none begins with the player's next one.
    std::string level;
    // For tools: the scene begins with this one instead, and the player's progress plays no part.
    std::shared_ptr<Level> practiceLevel;
    bool practiceHasLesson = false;
    // Whether it is only tried out: nothing that happens counts for the player, and boosters are open and
    // free.
    bool isTrial = false;
    // Where one goes when the level has ended. A trial without one ends on its board.
    std::string wayOut = "BusinessScene";

    // By the dialogs about a lost server, or by whoever has taken a pause.
    bool IsHeldUp() const override;
    Engine::Tokens pauses;
    std::string LevelName() const override { return level; }

    // Loads a level and begins it. False when there is no such level.
    bool RestartGame(const std::string& name, bool flyIn, bool withLesson = false);
    void RestartGame(std::shared_ptr<Level> newLevel, bool flyIn, bool withLesson = false);
    // Extra moves were bought for a level that had run out of them.
    void Continue();

    // --- The end

    void CheckEndGame(float delay = 0) override;
    void SetMatchLevelComplete() override;
    // The player accepts the loss: the bet selector offers another try.
    void AcceptLoss();
    // The player goes home.
    void LeaveLostLevel();
    // The player leaves while it is being played. A level that is over has its own end already.
    void GiveUp();

    // --- Boosters

    void EnableBoosterMode(BoosterType type) override;
    // The same by name, where the board allows it.
    void ChooseBooster(const std::string& type);
    std::optional<BoosterType> CurrentBooster() const override { return currentBooster; }
    void BoosterActivated() override;
    void ConsumeShuffleBooster() override;
    void DisableBoosterMode() override;
    void OnBoosterPurchased(BoosterType type) { ++boostersPurchased[type]; }

    // Booster mode began or ended: `CurrentBooster` tells which.
    Engine::Event<> onBoosterModeChanged;
    // To be paid for by whoever offered it.
    Engine::Event<BoosterType> onBoosterUsed;
    // In lessons and trials they are.
    bool AreBoostersFree() const;

    PerKind<BoosterType, int> boostersPurchased, boostersUsed;

    // --- Dialogs

    void OpenSettings();
    void OpenNoMovesPopup() override;
    void ShowYouWin() override { OpenPopup("level/popups/YouWin"); }
    void EndYouWin() override { Popups().CloseAll(); }
    void ShowYouLose() override { OpenPopup("level/popups/YouLose"); }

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
    // Whatever dialog stands open has no say in the level any more, and closes.
    void EndPlay(M3GameStates end);
    // What can be pressed beside the board.
    void ShowControls(bool isShown);
    void LaunchGameOverSequence();
    void CountWin();
    void EndTrial(bool isWon);
    Engine::Routine CheckEndLater(float delay);
    // Once the level's result can be shown there.
    Engine::Routine LeaveOnce(Engine::Task<> levelEnded);

    Engine::RoutineHandle delayCheckEndGame;
    LevelReport report{*this};
    std::optional<LevelFinish> finish;  // of the level being played
    std::optional<BoosterType> currentBooster;
};

}  // namespace Rivoze::Source::Match3
