/*
 * Carries out what blocks do to the board beyond their own cells: wraps that take in candies, sand
 * and moving goals that come out, and blocks that end together. Much of it finishes later, in
 * callbacks of flights, tweens and delayed actions. Pieces may be gone by then, so the callbacks
 * hold handles and test them first. Meanwhile, locks hold the pieces that are being changed.
 */
#include "game/match3/board/BlockRules.h"

#include "engine/animation/TweenManager.h"
#include "engine/core/Random.h"
#include "engine/scene/DelayedActionManager.h"
#include "game/level/GameScene.h"
#include "game/level/GameUi.h"
#include "game/match3/board/BoardDamage.h"
#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/BoardPieces.h"
#include "game/match3/board/CollectionFlights.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/Gravity.h"
#include "game/match3/board/LevelGoals.h"
#include "game/match3/board/MatchResolver.h"
#include "game/match3/board/PieceMaker.h"
#include "game/match3/flights/ArcMotion.h"
#include "game/match3/flights/SpawningMovingGoal.h"
#include "game/match3/matching/MatchSearch.h"
#include "game/match3/pieces/GiftWrap.h"
#include "game/match3/pieces/MovingGoal.h"
#include "game/match3/pieces/SpecialBlock.h"
#include "game/match3/pools/PoolSets.h"

namespace Rivoze::Source::Match3 {

namespace {

// Nothing is returned to cancel the action with, so it has to check for itself whether its pieces
// still exist.
void After(float seconds, std::function<void()> action) {
    Engine::DelayedActionManager::Instance->DelayAction(seconds, std::move(action));
}

}  // namespace

// --- Gift wraps

GiftWrap* BlockRules::GetGiftWrapForColor(CandyColor color) const {
    const auto* wraps = board.pieces.elements.Find(ElementType::GiftWrap);
    if (!wraps) return nullptr;
    for (Element* element : *wraps) {
        auto* wrap = As<GiftWrap>(element);
        // Wraps that can't take a candy just now are passed over, so null can also mean that those
        // of this colour are busy.
        if (wrap && wrap->color == color && wrap->CanCollectCandy()) return wrap;
    }
    return nullptr;
}

bool BlockRules::IsGiftWrapActive() const {
    const auto* wraps = board.pieces.elements.Find(ElementType::GiftWrap);
    return wraps && std::ranges::any_of(*wraps, [](const Element* wrap) { return !wrap->DamageLocked(); });
}

bool BlockRules::SendToGiftWrap(Candy& from, float delay, int moveNumber) {
    GiftWrap* wrap = GetGiftWrapForColor(from.color);
    if (!wrap) return false;
    // Raised before the flight and lowered on arrival; the two calls belong together.
    wrap->FlagCandyIncoming(true);
    Engine::Handle<GiftWrap> handle = wrap;
    board.collection.CollectCandyForGoal(
        from, wrap->Object(),
        [this, handle, moveNumber] {
            if (!handle) return;
            handle->FlagCandyIncoming(false);
            GiftWrapReceivedCandy(*handle, moveNumber);
        },
        delay);
    return true;
}

void BlockRules::GiftWrapReceivedCandy(GiftWrap& wrap, int moveNumber) {
    // The order matters: this lock comes off before the hit is dealt, and `completed` goes on only
    // if the hit was the last.
    wrap.SetDamageLock(Locks::lastCollected, false);
    const bool isFull = wrap.TakeDamage(moveNumber, {}, true);
    if (isFull) wrap.SetDamageLock(Locks::completed, true);
    wrap.PlayDamagedAnim();
    if (!isFull) return;
    wrap.UpdateSprite();
    Engine::Handle<GiftWrap> handle = wrap;
    // The animation starts after 0.33 seconds and the wrap goes 0.5 later, 0.83 in all. It may
    // disappear during either wait, so each step tests the handle.
    After(0.33f, [this, handle] {
        if (!handle) return;
        handle->PlayCompletedAnim();
        After(0.5f, [this, handle] {
            if (!handle) return;
            board.damage.RemoveTile(*handle, {.showFx = true, .onDestroyAllowed = true, .onTileExit = true});
            // Searched only after the removal, which can leave matches to resolve.
            board.matchResolver.HandleMatches(board.movesPlayed, board.matchSearch.GetBoardMatches(), false);
        });
    });
}

// --- What blocks release

void BlockRules::SpawnSand(const Tile& origin, int x, int y) {
    constexpr int health = 2, layer = -1;
    auto& tweens = *Engine::TweenManager::Instance;
    // Sand that is already there is renewed in place. This path returns early, so it raises no
    // goal and isn't counted as spawning.
    if (Element* there = board.grid.GetElementUnder(x, y); there && there->type == ElementType::Sand) {
        there->SetPositionAndDamageLock(Locks::updating, true);
        Engine::Handle<Element> sand = there;
        tweens.Scale(
            there->Object(), there->Object().LocalScale(), 0.75f,
            [this, sand] {
                if (!sand) return;
                sand->SetPositionAndDamageLock(Locks::updating, false);
                // Back to 2 points whatever was left, and before `UpdateSprite`, so that the
                // sprite shows the new health.
                sand->Init(&board, health, nullptr, layer);
                sand->UpdateSprite();
            },
            0, Engine::Easing::InOutBack);
        return;
    }
    Element& element = board.maker.CreateElementTile(ElementType::Sand, x, y, health, layer);
    board.gameScene->gameUi->RaiseGoal(ElementType::Sand);
    element.SetPositionAndDamageLock(Locks::spawning, true);
    ++numSandSpawning;

    const Engine::Vec3 place = element.Object().LocalPosition(), from = origin.Object().LocalPosition();
    // Begins at the origin's x and y but keeps its own z, and the tween below takes it back to
    // `place`.
    element.Object().SetLocalPosition({from.x, from.y, place.z});
    Engine::Handle<Element> sand = element;
    // Grows for 0.5 seconds and shrinks for 0.2, so it is at its normal size just before the move
    // ends at 0.75.
    tweens.Scale(element.Object(), {1.5f, 1.5f, 1.5f}, 0.5f, [sand] {
        if (sand) Engine::TweenManager::Instance->Scale(sand->Object(), {1, 1, 1}, 0.2f);
    });
    tweens.Move(
        element.Object(), place, 0.75f,
        [this, sand] {
            // Comes before the test of the handle, or sand removed on its way would leave the
            // count too high for good.
            --numSandSpawning;
            if (!sand) return;
            sand->SetPositionAndDamageLock(Locks::spawning, false);
            sand->UpdateSprite();
        },
        0, Engine::Easing::InOutBack);
}

void BlockRules::SpawnMovingGoal(MovingGoalType type, Engine::Vec3 from) {
    // `TeddyBear` asks for the template `SpawningTeddyBear`, so each type released this way needs
    // one of that name.
    FlyingObject& flyer = board.flyingObjectPools->Take("Spawning" + std::string(Engine::NameOf(type)));
    flyer.Object().GetOrAdd<SpawningMovingGoal>().Init(board, from, type);
}

// Prefers an unlocked candy with an open cell right above it, from the highest row that has one
// and at random within that row. Failing that, it takes the unlocked candy with the highest index.
// Null means that no candy is free.
Candy* BlockRules::GetCandyForTeddyBear() const {
    const auto isFree = [](const Candy* candy) {
        return candy && !candy->DamageLocked() && !candy->PositionLocked();
    };
    // Where nothing is above, from the top.
    for (int y = board.Height() - 1; y >= 0; --y) {
        std::vector<int> columns;
        for (int x = 0; x < board.Width(); ++x) {
            // In the top row this asks about y = `Height()`, one row beyond the board, so `IsOpen`
            // has to answer for that too.
            if (!board.grid.IsOpen(x, y) && board.grid.IsOpen(x, y + 1)) columns.push_back(x);
        }
        Engine::ListShuffle::Shuffle(columns);
        for (const int x : columns) {
            if (Candy* candy = board.grid.GetCandy(x, y); isFree(candy)) return candy;
        }
    }
    Candy* highest = nullptr;
    for (Candy* candy : board.pieces.GetCandies()) {
        if (isFree(candy) && (!highest || candy->Index() > highest->Index())) highest = candy;
    }
    return highest;
}

void BlockRules::ReplaceCandyWithMovingGoal(Candy& target, FlyingObject& flyer, MovingGoalType type) {
    // Named after the type, and captured below so that the arrival takes off the same lock.
    const Engine::Name lock = std::string(Engine::NameOf(type)) + "dmg";
    target.SetPositionAndDamageLock(lock, true);
    flyer.Object().SetParent(board.boardCenter.Get());
    Engine::Handle<Candy> candy = target;
    Engine::Handle<FlyingObject> flight = flyer;
    const auto arrive = [this, candy, flight, lock, type] {
        if (!flight) return;
        // The candy may be gone or no longer on the grid when the flyer arrives. Then no goal is
        // made and the flyer just goes back to its pool.
        const bool isThere = candy && board.grid.GetTile(candy->x, candy->y) == candy.Get();
        flight->ToggleGraphic(false);
        if (!isThere) return board.collection.ReturnFlyingObjectToPool(*flight);
        // Read while the candy is still in place, because the goal is created in this cell after
        // `RemoveTile`.
        const Coord cell = candy->GetCoord();
        candy->SetPositionAndDamageLock(lock, false);
        // The replaced candy still counts: a wrap of its colour has the first claim, then the
        // level's goal. `CollectCandy` runs only if no wrap took it, so it is never collected
        // twice.
        if (!SendToGiftWrap(*candy, 0, board.movesPlayed) &&
            board.goals.IsGoalTile(candy.Get(), true, true)) {
            board.collection.CollectCandy(*candy, 0);
        }
        board.damage.RemoveTile(*candy);
        MovingGoal& goal = board.maker.CreateMovingGoalTile(cell.x, cell.y, type, true);
        goal.SetSortingOrder(0);
        After(0.25f, [this, goal = Engine::Handle<MovingGoal>(goal)] {
            // A goal that has nowhere to fall is told here that it has landed.
            if (goal && !board.gravity.CheckToFall(goal.Get())) goal->OnLanded(1);
        });
        // Leaves the list at once, but its object returns to the pool only half a second later.
        board.collection.RemoveFlyingObjectFromList(*flight);
        After(0.5f, [this, flight] {
            if (flight) board.collection.ReturnFlyingObjectToPool(*flight);
        });
    };
    flyer.Arc()->StartArcMotion(target.Object(), arrive, 0, flyer.Object().Position().x >= 0);
}

// --- Blocks that end together

void BlockRules::SetSpecialBlocksComplete(SpecialBlockType type, float delay) {
    std::vector<Engine::Handle<SpecialBlock>> blocks;
    for (SpecialBlock* block : board.pieces.GetSpecialBlocks(type)) {
        // Locked now, though the animation waits for the delay. The list is fixed here too, so
        // blocks that appear in the meantime are left out.
        block->SetDamageLock(Locks::completed, true);
        blocks.push_back(block);
    }
    After(delay, [blocks] {
        for (const auto& block : blocks) {
            if (block) block->PlayCompletedAnim();
        }
    });
}

bool BlockRules::IsTeddyBearCollecting() const {
    const auto* bears = board.pieces.movingGoals.Find(MovingGoalType::TeddyBear);
    // A bear counts when the cell below it is off the board or a floor tile. At y 0 the cell below
    // is -1, and `Contains` settles that before `IsFloorTile` is asked.
    return bears && std::ranges::any_of(*bears, [&](const MovingGoal* bear) {
               return !board.grid.Contains(bear->x, bear->y - 1) ||
                      board.grid.IsFloorTile(bear->x, bear->y - 1);
           });
}

}  // namespace Rivoze::Source::Match3
