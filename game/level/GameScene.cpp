/*
 * Runs a match level from entry to exit as a machine of states: EnterLevel loads and builds the
 * board, EveryFrame lets touches through in the states that allow them, and CheckEndGame ends play
 * once the goals are reached or nothing more can be done. Play first goes to WaitingForBoard; when
 * the board rests, LaunchGameOverSequence starts the bonus or the out-of-moves sequence. Wins and
 * losses are settled through finish, and LeaveOnce waits for that before the scene changes. Trials
 * take a shorter way out that leaves the player's progress alone.
 */
#include "game/level/GameScene.h"

#include <algorithm>
#include <array>

#include "engine/audio/Haptics.h"
#include "engine/core/EnumNames.h"
#include "engine/core/Format.h"
#include "engine/core/Journal.h"
#include "game/level/GameUi.h"
#include "game/level/Scenery.h"
#include "game/level/boosters/BoosterBar.h"
#include "game/level/lessons/Match3FtueManager.h"
#include "game/match3/board/AutoPlayer.h"
#include "game/match3/board/BoardRest.h"
#include "game/match3/board/BoosterEffects.h"
#include "game/match3/board/EndSequences.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/Hints.h"
#include "game/match3/board/LevelGoals.h"
#include "game/match3/board/LevelMoves.h"
#include "game/match3/board/Shuffle.h"
#include "game/match3/board/SwapInput.h"
#include "game/match3/level/LevelFile.h"
#include "game/scenes/Transition.h"
#include "game/server/Referee.h"
#include "game/server/ServerWrapper.h"
#include "game/sound/Sfx.h"
#include "game/state/AnalyticsHandler.h"
#include "game/state/FeatureNames.h"
#include "game/state/GlobalManager.h"
#include "game/ui/LoadingWheel.h"
#include "rules/WonLevel.h"

namespace Rivoze::Source::Match3 {

using enum M3GameStates;
using Game::GlobalManager;

void GameScene::WhenCreated() {
    BaseScene::WhenCreated();
    if (!ftueManager) return;
    ftueManager->onFtueComplete.Subscribe(Engine::Handle<GameScene>(this), [this] {
        // Storing the level makes IsLessonDue refuse the same lesson next time. The game starts
        // here because RestartGame began the lesson in place of it.
        GlobalManager::Instance().playerData.matchFtueLevelIndex.Set(LevelNumber());
        boosterBar->SetData();
        gameBoard->StartGame();
    });
}

void GameScene::FirstFrame() {
    // A level set beforehand is kept; otherwise the player's own is loaded.
    if (level.empty()) level = GlobalManager::Instance().GetLevelLoadName();
    EnterLevel(true);
}

// A practice level is copied by writing and reading it, which leaves the original for the next
// entry. Its lesson is due once, as the exchange clears the flag. It returns before the retries
// and analytics below.
void GameScene::EnterLevel(bool flyIn) {
    // A board may change its level.
    if (practiceLevel)
        return RestartGame(*LevelFile::Read(LevelFile::Write(*practiceLevel)), flyIn,
                           std::exchange(practiceHasLesson, false));
    Engine::Breadcrumb("Player enters level " + level);
    if (!RestartGame(level, flyIn, IsLessonDue())) {
        Game::Transition::LoadLevel("BusinessScene", 0.8f);
        return;
    }
    Game::PlayerData& player = GlobalManager::Instance().playerData;
    // A last level of 12 with the player still at 12 is a retry; 11 with the player at 12 is a
    // first try. The check has to see the previous entry, so it comes before this one is noted.
    if (player.lastMatchLevelPlayed.Get() == player.matchLevel.Get()) player.lastMatchLevelRetries.Add(1);
    GlobalManager::Instance().NoteLevelPlayed();
    player.continueCount.Set(0);
    player.extraMovesPopUpCount.Set(0);
    report.SendEnterLevelAnalytic();
}

void GameScene::EveryFrame() {
    // A popup holds back touches in the first three states, but not while a booster is being
    // aimed. In the remaining states touches are ignored.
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

bool GameScene::RestartGame(const std::string& name, bool flyIn, bool withLesson) {
    // Loads before anything is changed, so a level that can't be loaded leaves the scene as it was
    // and the caller can go elsewhere.
    const auto loaded = LevelFile::LoadOrRepeat(name);
    if (!loaded) {
        Engine::LogError(Engine::Describe(loaded.error()));
        return false;
    }
    level = name;
    RestartGame(*loaded, flyIn, withLesson);
    return true;
}

void GameScene::RestartGame(std::shared_ptr<Level> newLevel, bool flyIn, bool withLesson) {
    // Idle keeps touches off the board while it is rebuilt and flies in.
    ChangeGameState(Idle);
    if (scenery) scenery->Show(LevelNumber());
    // A check still pending from the last level could otherwise end the new one.
    delayCheckEndGame.Stop();
    currentBooster.reset();
    if (ftueManager) ftueManager->Close();
    gameBoard->gameScene = this;
    gameBoard->display = gameUi.Get();
    gameBoard->BuildLevel(std::move(newLevel));
    finish.emplace(*this);
    boosterBar->SetData();
    ShowControls(true);
    // Prepare is asked only if a lesson is wanted, and may refuse; then the game starts plainly.
    const bool teaches = withLesson && ftueManager && ftueManager->Prepare(*this, level);
    const auto begin = [this, teaches] { teaches ? BeginLesson() : gameBoard->StartGame(); };
    gameBoard->FlyBoardIn(begin, flyIn ? 0.75f : 0);
}

bool GameScene::IsLessonDue() const {
    // What these bring is explained at home.
    constexpr std::array taughtAtHome{7, 25, 50, 80};
    if (std::ranges::count(taughtAtHome, LevelNumber()) > 0) return false;
    const Game::PlayerData& player = GlobalManager::Instance().playerData;
    // At level 12, a last lesson at 9 makes one due, a last lesson at 12 doesn't. Auto play gets
    // none.
    return player.matchFtueLevelIndex.Get() < LevelNumber() && !GlobalManager::Instance().IsAutoPlayOn();
}

void GameScene::BeginLesson() {
    ChangeGameState(Ftue);
    ftueManager->Begin();
    // Boosters are free meanwhile.
    boosterBar->SetData();
}

void GameScene::Continue() {
    // Anything but OutOfMoves is left alone, so a second call changes nothing.
    if (gameState != OutOfMoves) return;
    delayCheckEndGame.Stop();
    ChangeGameState(Playing);
    ShowControls(true);
    gameBoard->moves.Continue();
}

void GameScene::ShowControls(bool isShown) {
    gameUi->LetPause(isShown);
    isShown ? boosterBar->FlyIn() : boosterBar->FlyOut();
}

// --- The end

void GameScene::EndPlay(M3GameStates end) {
    // The state changes before the dialogs close, so whatever they might call on the way finds the
    // play ended.
    ChangeGameState(end);
    ShowControls(false);
    Popups().CloseAll();
}

void GameScene::CheckEndGame(float delay) {
    // What the last move set off may reach the last goal only now.
    const bool isWonLate = gameState == OutOfMoves && gameBoard->goals.AreComplete();
    if (gameState == Playing || gameState == Ftue || isWonLate) {
        // Running out counts only once the board rests: with 0 moves left and pieces still
        // falling, the last goal may yet be reached. Reached goals end play at once, even in
        // motion.
        const bool isOver = !gameBoard->rest.IsGameInMotion() &&
                            (gameBoard->currentLimit <= 0 || gameBoard->shuffle.IsBeyondHelp());
        if (gameBoard->goals.AreComplete() || isOver) {
            if (ftueManager) ftueManager->Close();
            EndPlay(WaitingForBoard);
        }
    }
    // A new check replaces the one pending. Without a delay, a board still in motion launches
    // nothing, and a further check is needed once it rests.
    delayCheckEndGame.Stop();
    if (delay > 0) {
        delayCheckEndGame = Start(CheckEndLater(delay));
    } else if (gameState == WaitingForBoard && !gameBoard->rest.IsGameInMotion()) {
        LaunchGameOverSequence();
    }
}

Engine::Routine GameScene::CheckEndLater(float delay) {
    co_await Engine::Seconds(delay);
    // Asked anew after the wait, as another check may have launched the sequence, which leaves
    // WaitingForBoard. That keeps it from starting twice.
    if (gameState == WaitingForBoard && !gameBoard->rest.IsGameInMotion()) LaunchGameOverSequence();
}

void GameScene::LaunchGameOverSequence() {
    gameBoard->moves.StopCountdownTimer();
    report.StopGameTime();
    if (gameBoard->goals.AreComplete()) {
        // The win is counted and the loot worked out before SecureWin, and that comes before the
        // bonus sequence. A trial skips counting and securing.
        if (!isTrial) CountWin();
        gameBoard->ending.CalculateLootAwarded();
        if (!isTrial) finish->SecureWin();
        ChangeGameState(BonusMode);
        gameBoard->ending.StartYouWinSequence();
    } else {
        ChangeGameState(OutOfMoves);
        gameBoard->ending.StartOutOfMovesSequence();
    }
}

void GameScene::CountWin() {
    GlobalManager& game = GlobalManager::Instance();
    Game::PlayerData& player = game.playerData;
    // The streak depends on the number of tries, so it is worked out before that is set back to 0.
    if (game.featureUnlockData.FeatureUnlocked(Game::FeatureNames::Streak))
        player.streak.Set(
            Rules::WonLevel::StreakAfter(player.streak.Get(), player.numTriesOnCurrentLevel.Get()));
    player.numTriesOnCurrentLevel.Set(0);
    player.currentWinStreak.Add(1);
}

// Writes nothing to the player data. With no way out set, the scene stays and the listeners of
// onLevelEnded decide what follows.
void GameScene::EndTrial(bool isWon) {
    EndPlay(GameOver);
    onLevelEnded(isWon);
    if (!wayOut.empty()) Game::Transition::LoadLevel(wayOut, 0.4f);
}

void GameScene::SetMatchLevelComplete() {
    if (isTrial) return EndTrial(true);
    EndPlay(GameOver);
    Engine::Breadcrumb("Player wins level " + level);
    Game::PlayerData& player = GlobalManager::Instance().playerData;
    // Read before finish settles the win, since the analytics below are about the level just won.
    // Level 20 sends both its own event and the one for completion, level 21 neither.
    const int wonLevel = player.matchLevel.Get();
    report.SendFinishLevelAnalytic(true, false);
    const Engine::Task<> levelEnded = finish->Win();
    constexpr int lastOfIntroduction = 20;
    auto& analytics = AnalyticsHandler::Instance();
    if (wonLevel <= lastOfIntroduction)
        analytics.SendFTUEAnalytic(Engine::Format("Match 3 Level {0} Complete", wonLevel));
    if (wonLevel == lastOfIntroduction) analytics.SendFTUECompleteAnalytic();
    report.SendBonusSequenceAnalytic();
    onLevelEnded(true);
    Start(LeaveOnce(levelEnded));
}

// Doesn't end play itself, so LeaveLostLevel can still do that afterwards; OpenLevel goes on to
// another try instead.
void GameScene::AcceptLoss() {
    report.SendFinishLevelAnalytic(false, false);
    Engine::Breadcrumb("Player loses level " + level);
    OpenBetSelector();
    // The dialog has shown the streak that is lost now.
    Game::PlayerData& player = GlobalManager::Instance().playerData;
    player.EndStreaks();
    player.numTriesOnCurrentLevel.Add(1);
}

namespace {

// The next try begins once the lost one has ended, and doesn't wait again.
Engine::Task<Engine::Result<>> OpenAfter(Engine::Task<> lastLevelEnded, int bet) {
    // Keeps the order of the two: the loss is settled before the next level is started.
    co_await lastLevelEnded;
    Game::Referee::Instance().StartLevel(bet, Game::Referee::Fee::IsPaid);
    co_return Engine::Result<>();
}

}  // namespace

Engine::Task<Engine::Result<>> GameScene::OpenLevel(int bet) { return OpenAfter(finish->Lose(false), bet); }

void GameScene::BeginLevel() { EnterLevel(false); }

void GameScene::LeaveLostLevel() {
    // A second call mustn't settle the loss again.
    if (gameState == GameOver) return;
    EndPlay(GameOver);
    Start(LeaveOnce(finish->Lose(true)));
}

void GameScene::GiveUp() {
    // A level whose goals are reached can't be given up, even while its end is still playing.
    // Trials leave before the streaks are touched.
    if (IsOver() || gameBoard->goals.AreComplete()) return;
    if (isTrial) return EndTrial(false);
    EndPlay(GameOver);
    GlobalManager::Instance().playerData.EndStreaks();
    report.SendFinishLevelAnalytic(false, true);
    Start(LeaveOnce(finish->Lose(false)));
}

// Holds the task by value, so it lives through the wait. The wheel shows until the result is
// settled, and only then does the scene change.
Engine::Routine GameScene::LeaveOnce(Engine::Task<> levelEnded) {
    Engine::Breadcrumb("Load: TriggerMatch3Rackup has occurred");
    Game::LoadingWheel::ShowDuring(levelEnded);
    co_await levelEnded;
    Engine::Breadcrumb("Load: Done waiting for response");
    Game::Transition::LoadLevelBehind("kit/LoadingTip", wayOut, 0.8f);
}

bool GameScene::IsHeldUp() const {
    return pauses.AnyOut() || Game::HoldsPlayerUp(Game::ServerWrapper::Instance().Status());
}

// --- Boosters

void GameScene::EnableBoosterMode(BoosterType type) {
    // Set before the listeners are told, so they can read which booster it is.
    currentBooster = type;
    ChangeGameState(BoosterClicked);
    gameBoard->hints.StopSuggestedMatch();
    onBoosterModeChanged();
}

void GameScene::ChooseBooster(const std::string& type) {
    const auto wanted = Engine::ValueNamed<BoosterType>(type);
    // An unknown name, another state or a board that can't take a booster ends it silently;
    // callers have to look at the current booster.
    if (!wanted || gameState != Playing || !gameBoard->boosters.CanUseBooster()) return;
    EnableBoosterMode(*wanted);
    // Needs no cell, so it goes from BoosterClicked to BoosterUsed within this call.
    if (*wanted == BoosterType::Tornado) ConsumeShuffleBooster();
}

bool GameScene::AreBoostersFree() const { return isTrial || (ftueManager && ftueManager->FtueActive()); }

// Needs a current booster, as it is read without a check; EnableBoosterMode has to come first.
void GameScene::BoosterActivated() {
    ChangeGameState(BoosterUsed);
    ++boostersUsed[*currentBooster];
    Engine::Haptics::Current().Play(Engine::Haptic::LightImpact);
    onBoosterUsed(*currentBooster);
}

void GameScene::ConsumeShuffleBooster() {
    BoosterActivated();
    gameBoard->boosters.UseTornado();
}

void GameScene::DisableBoosterMode() {
    currentBooster.reset();
    ChangeGameState(Playing);
    onBoosterModeChanged();
}

// --- Dialogs

void GameScene::OpenSettings() {
    // The back key presses it, too.
    if (gameState == BoosterClicked) return gameBoard->boosters.DisableBoosterMode();
    if (!IsWaitingForPlayer()) return;
    Game::PlaySFX("sfx_ui_btn_generic_click");
    OpenPopup("level/popups/Settings");
}

void GameScene::OpenNoMovesPopup() {
    // The last goal may have been reached after all.
    if (gameState != OutOfMoves) return;
    Game::PlayerData& player = GlobalManager::Instance().playerData;
    const bool goesOn = gameBoard->autoPlayer.TakesContinue();
    // Trials branch off before the counters below, so neither the popup nor the continue is
    // counted for them.
    if (isTrial) return goesOn ? Continue() : EndTrial(false);
    player.extraMovesPopUpCount.Add(1);
    if (goesOn) {
        player.continueCount.Add(1);
        return Continue();
    }
    onOutOfMoves();
    OpenPopup("level/popups/NoMoves");
}

}  // namespace Rivoze::Source::Match3
