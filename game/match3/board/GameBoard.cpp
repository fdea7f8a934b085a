/*
 * Builds, clears and starts the levels, and makes the collaborators and pools that do the work in
 * between. The collaborators exist as soon as the constructor has run, the pools only after
 * WhenCreated, so no level can be built before that. BuildLevel stops what still runs, empties the
 * board through ClearCache and lets the builder fill it again. StartGame expects such a level and
 * hands over either to the gifts or straight to the timer and the hints.
 */
#include "game/match3/board/GameBoard.h"

#include "engine/animation/Tweens.h"
#include "engine/core/Random.h"
#include "engine/data/ReadData.h"
#include "engine/storage/Content.h"
#include "game/match3/board/AutoPlayer.h"
#include "game/match3/board/BoardBuilder.h"
#include "game/match3/board/BoardCamera.h"
#include "game/match3/board/BoardDamage.h"
#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/BoardHost.h"
#include "game/match3/board/BoardPieces.h"
#include "game/match3/board/BoardRest.h"
#include "game/match3/board/BoardScene.h"
#include "game/match3/board/BoosterEffects.h"
#include "game/match3/board/CollectionFlights.h"
#include "game/match3/board/ColorOrbs.h"
#include "game/match3/board/EndSequences.h"
#include "game/match3/board/Explosions.h"
#include "game/match3/board/GiftWraps.h"
#include "game/match3/board/Gifts.h"
#include "game/match3/board/Gravity.h"
#include "game/match3/board/Hints.h"
#include "game/match3/board/LevelGoals.h"
#include "game/match3/board/LevelMoves.h"
#include "game/match3/board/MatchResolver.h"
#include "game/match3/board/PieceMaker.h"
#include "game/match3/board/ReleasedGoals.h"
#include "game/match3/board/Rockets.h"
#include "game/match3/board/Shuffle.h"
#include "game/match3/board/Spawners.h"
#include "game/match3/board/SwapInput.h"
#include "game/match3/board/SwapRecorder.h"
#include "game/match3/board/SwapSearch.h"
#include "game/match3/board/Targeting.h"
#include "game/match3/board/WingedBombs.h"
#include "game/match3/matching/MatchSearch.h"
#include "game/match3/pieces/Tile.h"
#include "game/match3/pools/PoolSets.h"
#include "game/sound/Sfx.h"
#include "game/state/GlobalManager.h"

namespace Rivoze::Source::Match3 {

// They go in the reverse order.
template <class T, class... Knows>
T& GameBoard::Employ(Knows&... knows) {
    // The list keeps each collaborator as shared_ptr<void>, which still destroys it as a T. crew
    // has to stay declared before the references in the header, because their initialisers already
    // push into it.
    const auto one = std::make_shared<T>(knows...);
    crew.push_front(one);
    return *one;
}

// Defined here and not in the header: the member initialisers call Employ, which needs the full
// type of each collaborator.
GameBoard::GameBoard() = default;
GameBoard::~GameBoard() = default;

void GameBoard::WhenCreated() {
    if (!boardCenter) boardCenter = Object().AddChild("BoardCenter");
    const auto addPools = [&]<class Pools>(Pools*& pools, const char* name) {
        pools = &Object().AddChild(name).Add<Pools>();
    };
    addPools(tilePools, "TilePools");
    addPools(boardPools, "BoardPools");
    addPools(flyingObjectPools, "FlyingObjectPools");
    addPools(fxPool, "ParticlePools");
    // Both pools get the same table; without the text, InitPools runs for neither.
    if (const auto text = Engine::Content::Current().Text("match3/pools")) {
        const auto sizes = Engine::ReadAs<Engine::OrderedMap<std::string, int>>(Engine::ParseJson(*text));
        flyingObjectPools->InitPools(sizes);
        fxPool->InitPools(sizes);
    }
}

void GameBoard::EveryFrame() {
    ending.SkipIfPressed();
    if (level) rest.EveryFrame();
    // Frames are counted only while there is a host. With a limit of 300, the next 300 frames
    // return here and the one after them sets the trigger.
    if (!hostAnimator || hostIdleFrames++ < hostIdleLimit) return;
    DrawHostIdleTime();
    hostAnimator->SetTrigger("Idle2");
}

void GameBoard::DrawHostIdleTime() {
    hostIdleLimit = 60 * Engine::Randoms::Current().decoration.Int(5, 12);
    hostIdleFrames = 0;
}

void GameBoard::ResetHostAnimator(Engine::Name play) {
    if (!hostAnimator) return;
    for (const char* trigger : {"Idle2", "Victory", "Nervous", "Concerned", "Powerup1", "Powerup2"}) {
        hostAnimator->ResetTrigger(trigger);
    }
    hostAnimator->Play(play);
}

bool GameBoard::IsBonusModeActive() const { return gameScene->gameState == M3GameStates::BonusMode; }
bool GameBoard::IsGameOver() const { return gameScene->gameState == M3GameStates::GameOver; }

void GameBoard::ShowEffect(Engine::Name effect, const Tile& at) { ShowEffect(effect, at.Object()); }

void GameBoard::ShowEffect(Engine::Name effect, const Engine::SceneObject& at) {
    if (!effect.Empty()) fxPool->Burst(effect, *boardCenter, at.Position());
}

void GameBoard::ShakeCamera(float seconds) {
    if (cameraShake) cameraShake->Shake(seconds);
}

// --- A level

void GameBoard::BuildLevel(std::shared_ptr<Level> newLevel) {
    // Steps of the last level that still wait may hold on to its pieces, so they go before
    // ClearCache takes those away.
    StopRoutines();
    DropDelayed();
    ClearCache();

    level = std::move(newLevel);
    // A limit set for this id wins over the level's own and is written into the shared Level: 25
    // set against 20 gives 25 in both level->limit and currentLimit.
    level->limit = Game::GlobalManager::Instance().levelMoves.For(level->id).value_or(level->limit);
    currentLimit = level->limit;
    gameState.Reset();
    goals.Clear();
    builder.Build();
    if (camera) camera->Frame(grid);
    // Some goals look at what stands on the board.
    if (display) display->Init(*this);
}

void GameBoard::ClearCache() {
    // Flights that lose their targets ask for others meanwhile, and find an empty board.
    grid.Clear();
    pieces.Clear();
    collection.Clear();
    tilePools->ResetPools();
    boardPools->ResetPools();
    flyingObjectPools->ResetPools();
    fxPool->ResetPools();
    collection.Clear();
    motions.Clear();
    gravity.Clear();
    matchResolver.Clear();
    input.Clear();
    ending.Clear();
    rest.Clear();
    gifts.Clear();
    ResetHostAnimator("Idle");
    if (movesBannerAnimator) movesBannerAnimator->Play("Idle");
    DrawHostIdleTime();
    // So the first move of the new level has the number 1.
    movesPlayed = 0;
}

// A duration of zero leaves out the sound but still takes the tween, so onComplete comes by the
// same way.
void GameBoard::FlyBoardIn(std::function<void()> onComplete, float duration) {
    if (duration > 0) Game::PlaySFX("sfx_gp_board_arrive");
    boardCenter->SetPosition(boardFlyInStartPos);
    Engine::Tweens::Current()
        .Move(*boardCenter, boardFlyInEndPos, duration)
        .Ease(Engine::Easing::OutQuart)
        .Then(std::move(onComplete));
}

void GameBoard::StartGame() {
    if (BoardHost* host = hostAnimator ? hostAnimator->Get<BoardHost>() : nullptr) host->Come();
    gameScene->ChangeGameState(M3GameStates::Playing);
    if (givesGifts && recorder.mode == SwapRecorder::Mode::Off) gifts.FindDue();
    recorder.WhenLevelBegins();
    if (recorder.mode == SwapRecorder::Mode::Off) autoPlayer.CheckEnableAutoPlay();
    spawners.RestartCheckSpawnersAndHoles();
    // Some levels begin with gaps.
    rest.CheckForHoles();
    // Once gifts begin, their routines start the timer and the hints and ask for the end, so
    // nothing below may run as well. False can also mean that the gifts have to wait.
    if (gifts.CheckPreMatchGifts()) return;
    moves.StartGameTimer();
    hints.SuggestNextMatch();
    // A level may begin without a move to make, with none allowed or with nothing to reach. Nothing falls
    // then, so nobody else would notice.
    constexpr float timeToLook = 2;
    const auto lookForMove = [this] {
        // The search for a swap comes last, so it is skipped when the limit is used up or the
        // goals are met.
        const bool isOver = currentLimit <= 0 || goals.AreComplete() || !swapSearch.IsAnyPossible();
        if (isOver && !rest.IsGameInMotion()) rest.OnBoardStoppedMoving();
    };
    After(timeToLook, lookForMove);
}

}  // namespace Rivoze::Source::Match3
