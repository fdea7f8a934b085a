#pragma once

#include <memory>

#include "engine/animation/Animator.h"
#include "engine/draw/CameraShake.h"
#include "game/match3/board/Motions.h"
#include "game/match3/level/GameState.h"
#include "game/match3/level/Level.h"

namespace Rivoze::Source::Match3 {

class BoardDisplay;
class BoardScene;
class Tile;

class AutoPlayer;
class BoardBuilder;
class BoardCamera;
class BoardDamage;
class BoardGrid;
class BoardPieces;
class BoardPools;
class BoardRest;
class BoosterEffects;
class CollectionFlights;
class ColorOrbs;
class EndSequences;
class Explosions;
class FlyingObjectPools;
class GiftWraps;
class Gifts;
class Gravity;
class Hints;
class LevelGoals;
class LevelMoves;
class MatchResolver;
class MatchSearch;
class ParticlePools;
class PieceMaker;
class ReleasedGoals;
class Rockets;
class Shuffle;
class Spawners;
class SwapInput;
class SwapRecorder;
class SwapSearch;
class Targeting;
class TilePools;
class WingedBombs;

// One level being played. It holds the level, what was collected and the moves left; each rule of the board
// is the work of one of its collaborators.
//
// A turn is a chain of timed steps: a swap, its matches, the hits around them, falls, refills, more matches,
// and rest. Nothing looks over the whole board in every frame; each step calls the next.
class GameBoard : public Engine::Component {
    struct Crew;
    std::unique_ptr<Crew> crew;

public:
    static auto Fields() {
        using Self = GameBoard;
        return Engine::Members<
            &Self::boardCenter, &Self::boardFlyInStartPos, &Self::boardFlyInEndPos,
            Engine::Optional(&Self::hostAnimator), Engine::Optional(&Self::movesBannerAnimator),
            Engine::Optional(&Self::tapToSkipBanner), Engine::Optional(&Self::shuffleBanner),
            Engine::Optional(&Self::cameraShake), Engine::Optional(&Self::camera)>();
    }
    GameBoard();
    ~GameBoard() override;

    // --- Who does what

    BoardGrid& grid;           // which piece stands where
    BoardPieces& pieces;       // all pieces, by their kinds
    PieceMaker& maker;         // new pieces
    BoardBuilder& builder;     // from a level to a board
    BoardDamage& damage;       // hits, and pieces that leave
    Gravity& gravity;          // falling
    Spawners& spawners;        // refills
    BoardRest& rest;           // whether anything still moves, and what follows when nothing does
    MatchSearch& matchSearch;  // lines, squares and other shapes
    MatchResolver& matchResolver;
    SwapSearch& swapSearch;  // which swaps make a match
    Hints& hints;
    Shuffle& shuffle;
    SwapInput& input;               // the player's finger
    LevelGoals& goals;              // what counts for the level
    CollectionFlights& collection;  // what flies to its goal
    GiftWraps& giftWraps;           // what flies into them
    ReleasedGoals& releasedGoals;   // what blocks let out onto the board
    Explosions& explosions;
    Rockets& rockets;
    ColorOrbs& colorOrbs;
    Targeting& targeting;  // where winged bombs fly
    WingedBombs& wingedBombs;
    BoosterEffects& boosters;
    Gifts& gifts;          // special pieces that a level starts with
    LevelMoves& moves;     // the limit
    EndSequences& ending;  // a level won or lost
    AutoPlayer& autoPlayer;
    SwapRecorder& recorder;  // for developers

    // What is going on.
    Motions motions;

    // --- The level

    // None until the first is loaded.
    std::shared_ptr<Level> level;
    GameState gameState;
    int Width() const { return level ? level->width : 0; }
    int Height() const { return level ? level->height : 0; }

    // Moves or seconds left.
    int currentLimit = 0;
    // The move that a player makes has the number after this.
    int movesPlayed = 0;
    // Whether a level begins with the special pieces that are due to the player.
    bool givesGifts = true;

    // Builds a level; nothing of the one before is left.
    void BuildLevel(std::shared_ptr<Level> newLevel);
    // Brings the board onto the screen.
    void FlyBoardIn(std::function<void()> onComplete, float duration);
    void StartGame();

    bool IsBonusModeActive() const;
    bool IsGameOver() const;

    // --- Around it

    BoardScene* gameScene = nullptr;
    BoardDisplay* display = nullptr;
    TilePools* tilePools = nullptr;
    BoardPools* boardPools = nullptr;
    FlyingObjectPools* flyingObjectPools = nullptr;
    ParticlePools* fxPool = nullptr;
    // Parent of everything on the board. It stands in the middle of the world, so that places on the board
    // and in the world are the same.
    Engine::Handle<Engine::SceneObject> boardCenter;
    Engine::Handle<Engine::Animator> hostAnimator, movesBannerAnimator;
    Engine::Handle<Engine::SceneObject> tapToSkipBanner, shuffleBanner;
    Engine::Handle<Engine::CameraShake> cameraShake;
    Engine::Handle<BoardCamera> camera;

    // An effect where a piece stands, or a part of one.
    void ShowEffect(Engine::Name effect, const Tile& at);
    void ShowEffect(Engine::Name effect, const Engine::SceneObject& at);
    void ShakeCamera(float seconds);
    // Lets the host gesture: every other trigger is dropped first.
    void ResetHostAnimator(Engine::Name play = {});

    void WhenCreated() override;
    void EveryFrame() override;

private:
    void ClearCache();
    void DrawHostIdleTime();

    Engine::Vec3 boardFlyInStartPos, boardFlyInEndPos;
    int hostIdleLimit = 360, hostIdleFrames = 0;
};

}  // namespace Rivoze::Source::Match3
