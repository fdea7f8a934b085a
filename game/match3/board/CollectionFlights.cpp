/*
 * Keeps a list, by kind, of what is in the air and sends collected pieces along an arc to their
 * goals. The other Collect methods go through FlyCollectedObjectToGoal, while CollectCandyForGoal
 * starts its arc itself. On landing the order matters: onArrival counts the piece, then the flyer
 * leaves its list, which may set off a shuffle or the check for the end of the level, and at last
 * it returns to its pool. If it were counted later, that check would see old goals.
 */
#include "game/match3/board/CollectionFlights.h"

#include "engine/core/EnumNames.h"
#include "game/match3/board/BoardRest.h"
#include "game/match3/board/BoardScene.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/LevelGoals.h"
#include "game/match3/board/Shuffle.h"
#include "game/match3/flights/ArcMotion.h"
#include "game/match3/pieces/Candy.h"
#include "game/match3/pieces/LayerConstants.h"
#include "game/match3/pieces/MovingGoal.h"
#include "game/match3/pieces/PieceNames.h"
#include "game/match3/pieces/SpecialBlock.h"
#include "game/match3/pools/PoolSets.h"

namespace Rivoze::Source::Match3 {

namespace {

// Where flights of a kind are drawn, each above or below the one before it.
struct Layers {
    int first;
    int step = 1;
};

// Register adds the step even for the first flight. So TargetedFirework begins one below its layer
// and WingedBomb one above, which puts their first flights exactly on TargetedFireworkStartLayer
// and FlyingWingedBombEndLayer. With a step of 0 all flights of a kind share a layer.
Layers LayersOf(FlightKind kind) {
    using namespace LayerConstants;
    switch (kind) {
        case FlightKind::Candy: return {FlyingCandyStartLayer};
        case FlightKind::Goldfish: return {FlyingGoldfishStartLayer};
        case FlightKind::TeddyBear: return {FlyingTeddyBearStartLayer, -1};
        case FlightKind::SpawningTeddyBear: return {FlyingTeddyBearStartLayer};
        case FlightKind::SpawningPopcorn: return {FlyingPopcornStartLayer};
        case FlightKind::SpawningHardCandy: return {FlyingHardCandyLayer};
        case FlightKind::Mole: return {FlyingMoleStartLayer};
        case FlightKind::HardCandy: return {FlyingHardCandyStartLayer};
        case FlightKind::DispenserTicket: return {FlyingDispenserTicketStartLayer};
        case FlightKind::Freezer: return {FlyingFreezerStartLayer};
        case FlightKind::Jellyfish: return {FlyingJellyfishStartLayer};
        case FlightKind::Gumball: return {FlyingGumballStartLayer};
        case FlightKind::Chick: return {FlyingChickStartLayer};
        case FlightKind::Plushie: return {FlyingPlushieStartLayer};
        case FlightKind::TargetedFirework: return {TargetedFireworkStartLayer - 1};
        case FlightKind::WingedBomb: return {FlyingWingedBombEndLayer + 1, -1};
        case FlightKind::Rocket: return {FlyingFireworkPowerup, 0};
        case FlightKind::ColorOrbBall: return {ColorOrbLightBall, 0};
        case FlightKind::BonusTicket: return {TicketCollectedParticleImage, 0};
    }
    return {0};
}

}  // namespace

// --- What is in the air

void CollectionFlights::Register(FlightKind kind, FlyingObject& flyer) {
    flyer.ToggleGraphic(true);
    auto& list = flights[kind];
    if (std::ranges::find(list, &flyer) != list.end()) return;
    list.push_back(&flyer);
    // The length already includes this flight: with a step of -1 the first gets first - 1 and the
    // second first - 2.
    const auto [first, step] = LayersOf(kind);
    flyer.SetSortingOrder(first + step * static_cast<int>(list.size()));
}

bool CollectionFlights::IsAnythingFlying() const {
    return std::ranges::any_of(flights, [](const auto& list) { return !list.empty(); });
}

// Looks through every list, so the caller needn't know the kind. For a flyer that is on none of
// them the checks below still run. A shuffle takes the place of the end check.
void CollectionFlights::RemoveFlyingObjectFromList(FlyingObject& flyer) {
    for (auto& list : flights) std::erase(list, &flyer);
    board.goals.CheckToNotifyChangingGoalsOnMove();
    if (!board.rest.IsGameInMotion() && !board.shuffle.CheckShuffleLevel()) board.gameScene->CheckEndGame();
}

void CollectionFlights::ReturnFlyingObjectToPool(FlyingObject& flyer) {
    RemoveFlyingObjectFromList(flyer);
    if (flyer.pool) flyer.pool->ReturnObject(flyer);
}

// Drops the lists and counts only: no flyer goes back to its pool, and nothing is counted or
// checked.
void CollectionFlights::Clear() {
    flights = {};
    flyingCandies = {};
}

// --- To the goals

void CollectionFlights::FlyCollectedObjectToGoal(FlyingObject& flyer, Collection collection) {
    if (!collection.goal) {
        if (collection.onArrival) collection.onArrival();
        ReturnFlyingObjectToPool(flyer);
        return;
    }
    Engine::SceneObject& object = flyer.Object();
    object.SetParent(board.boardCenter.Get());
    ArcMotion* arc = flyer.Arc();
    Engine::Handle<FlyingObject> handle = flyer;
    Engine::Handle<Engine::SceneObject> goal = collection.goal;
    // Row 7 gives 1.07, and the default row of -1 gives 0.99.
    const float height = static_cast<float>(collection.fromRow) / 100 + 1;
    Register(collection.kind, flyer);
    // The callback takes collection over by a move, while the same call reads goal, delay and
    // customStartPosition from it in no fixed order. That works because a move leaves plain values
    // like these as they were, which can't be said of onArrival.
    arc->StartArcMotion(
        *collection.goal,
        [this, handle, goal, collection = std::move(collection), stays = arc->delayBeforeReturn] {
            // Flyer and goal may both be gone by now. Without the flyer nothing is counted;
            // without the goal only the burst is left out.
            if (!handle) return;
            if (collection.onArrival) collection.onArrival();
            RemoveFlyingObjectFromList(*handle);
            handle->ToggleGraphic(false);
            if (goal) board.fxPool->Burst(collection.effect, *goal, goal->Position());
            // The flyer is off its list by now, so the board no longer waits for it, though it
            // stays out of its pool, unseen, for this time.
            if (stays > 0) {
                handle->Object().SetLocalScale({});
                board.After(stays, [this, handle] {
                    if (handle) ReturnFlyingObjectToPool(*handle);
                });
            } else {
                ReturnFlyingObjectToPool(*handle);
            }
        },
        collection.delay, false, height, collection.customStartPosition);
}

void CollectionFlights::CollectCandy(Candy& candy, float delay) {
    if (!candy.Object().IsActive()) return;
    const CandyColor color = candy.color;
    FlyingObject& flyer = board.flyingObjectPools->TakeCollectedCandy(color);
    flyer.Object().SetPosition(candy.Object().Position());
    // Must go up before the call: without a goal onArrival runs inside it and takes the candy off
    // again.
    ++flyingCandies[color];
    FlyCollectedObjectToGoal(flyer, {.kind = FlightKind::Candy,
                                     .goal = board.display->GoalTarget(color),
                                     .effect = "goalCollectedUI",
                                     .onArrival =
                                         [this, color] {
                                             --flyingCandies[color];
                                             board.gameState.AddCandy(color);
                                         },
                                     .delay = delay,
                                     .fromRow = candy.y});
}

void CollectionFlights::CollectCandyForGoal(Candy& candy, Engine::SceneObject& target,
                                            std::function<void()> onArrival, float delay) {
    FlyingObject& flyer = board.flyingObjectPools->TakeCollectedCandy(candy.color);
    flyer.Object().SetParent(board.boardCenter.Get());
    const Engine::Vec3 from = candy.Object().Position();
    flyer.Object().SetPosition({from.x, from.y, depth});
    // Count includes this flight, but GetNumFlyingCandies doesn't, as flyingCandies is left alone.
    Register(FlightKind::Candy, flyer);
    Engine::Handle<FlyingObject> handle = flyer;
    // The lower it lies and the further to the right, the later it leaves.
    const float place =
        (static_cast<float>(board.Height() - candy.y) * 0.03f + static_cast<float>(candy.x) * 0.02f) / 10;
    // On a board nine rows high, a candy in row 0 and column 8 leaves (0.27 + 0.16) / 10 = 0.043 s
    // after the delay, one in row 8 and column 0 after 0.003 s.
    flyer.Arc()->StartArcMotion(
        target,
        [this, handle, onArrival = std::move(onArrival)] {
            // Called without a check, so it must be set, and it runs even if the flyer is gone.
            onArrival();
            if (handle) ReturnFlyingObjectToPool(*handle);
        },
        delay + place);
}

void CollectionFlights::CollectMovingGoal(const MovingGoal& goal, FlightKind kind) {
    const MovingGoalType type = goal.type;
    FlyingObject& flyer = board.flyingObjectPools->Take(Engine::NameOf(type));
    const Engine::Vec3 from = goal.Object().Position();
    flyer.Object().SetPosition({from.x, from.y, depth});
    FlyCollectedObjectToGoal(flyer, {.kind = kind,
                                     .goal = board.display->GoalTarget(type),
                                     .effect = goal.collectedEffect,
                                     .onArrival = [this, type] { board.gameState.AddMovingGoal(type); },
                                     .fromRow = goal.y});
}

// The caller must have placed the flyer, since no position is set here.
void CollectionFlights::CollectSpecialBlock(FlyingObject& flyer, SpecialBlockType type, FlightKind kind,
                                            int fromRow) {
    FlyCollectedObjectToGoal(flyer, {.kind = kind,
                                     .goal = board.display->GoalTarget(type),
                                     .effect = OriginalOf(type).collectedEffect,
                                     .onArrival = [this, type] { board.gameState.AddSpecialBlock(type); },
                                     .fromRow = fromRow});
}

}  // namespace Rivoze::Source::Match3
