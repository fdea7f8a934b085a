#pragma once

#include <forward_list>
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

class BoardCamera;
class BoardPools;
class FlyingObjectPools;
class ParticlePools;
class TilePools;

// One level being played. It holds the level, what was collected and the moves left; each rule of the board
// is the work of one of its collaborators.
//
// A turn is a chain of timed steps: a swap, its matches, the hits around them, falls, refills, more matches,
// and rest. Nothing looks over the whole board in every frame; each step calls the next.
class GameBoard : public Engine::Component {
    std::forward_list<std::shared_ptr<void>> crew;
    template <class T, class... Knows>
    T& Employ(Knows&... knows);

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

    // --- Who does what: another one is a line here, and its header in GameBoard.cpp

    class BoardGrid& grid = Employ<BoardGrid>();                 // which piece stands where
    class BoardPieces& pieces = Employ<BoardPieces>(grid);       // all pieces, by their kinds
    class PieceMaker& maker = Employ<PieceMaker>(*this);         // new pieces
    class BoardBuilder& builder = Employ<BoardBuilder>(*this);   // from a level to a board
    class BoardDamage& damage = Employ<BoardDamage>(*this);      // hits, and pieces that leave
    class Gravity& gravity = Employ<Gravity>(*this);             // falling
    class Spawners& spawners = Employ<Spawners>(*this);          // refills
    class BoardRest& rest = Employ<BoardRest>(*this);            // whether anything moves, and what follows
    class MatchSearch& matchSearch = Employ<MatchSearch>(grid);  // lines, squares and other shapes
    class MatchResolver& matchResolver = Employ<MatchResolver>(*this);
    class SwapSearch& swapSearch = Employ<SwapSearch>(grid, matchSearch);  // which swaps make a match
    class Hints& hints = Employ<Hints>(*this);
    class Shuffle& shuffle = Employ<Shuffle>(*this);
    class SwapInput& input = Employ<SwapInput>(*this);                       // the player's finger
    class LevelGoals& goals = Employ<LevelGoals>(*this);                     // what counts for the level
    class CollectionFlights& collection = Employ<CollectionFlights>(*this);  // what flies to its goal
    class GiftWraps& giftWraps = Employ<GiftWraps>(*this);                   // what flies into them
    class ReleasedGoals& releasedGoals = Employ<ReleasedGoals>(*this);  // what blocks let out onto the board
    class Explosions& explosions = Employ<Explosions>(*this);
    class Rockets& rockets = Employ<Rockets>(*this);
    class ColorOrbs& colorOrbs = Employ<ColorOrbs>(*this);
    class Targeting& targeting = Employ<Targeting>(*this);  // where winged bombs fly
    class WingedBombs& wingedBombs = Employ<WingedBombs>(*this);
    class BoosterEffects& boosters = Employ<BoosterEffects>(*this);
    class Gifts& gifts = Employ<Gifts>(*this);                 // special pieces that a level starts with
    class LevelMoves& moves = Employ<LevelMoves>(*this);       // the limit
    class EndSequences& ending = Employ<EndSequences>(*this);  // a level won or lost
    class AutoPlayer& autoPlayer = Employ<AutoPlayer>(*this);
    class SwapRecorder& recorder = Employ<SwapRecorder>(*this);  // for developers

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
