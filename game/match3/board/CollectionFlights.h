#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Name.h"
#include "game/match3/flights/FlyingObject.h"

namespace Rivoze::Source::Match3 {

class Candy;
class GameBoard;
class MovingGoal;

// Everything that flies over the board, until it has landed. What was collected is counted when it reaches
// its goal, so a level is only won when the last flight is in.
class CollectionFlights {
public:
    explicit CollectionFlights(GameBoard& board) : board(board) {}

    // --- What is in the air

    // Shows it, and lets the board wait for it. A flight that is known already keeps its place.
    void Register(FlightKind kind, FlyingObject& flyer);
    int Count(FlightKind kind) const { return static_cast<int>(flights[kind].size()); }
    bool IsAnythingFlying() const;
    int GetNumFlyingCandies(CandyColor color) const { return flyingCandies[color]; }
    const std::vector<FlyingObject*>& Of(FlightKind kind) const { return flights[kind]; }

    // No longer waits for it. If nothing else moves, the scene looks whether the level has ended.
    void RemoveFlyingObjectFromList(FlyingObject& flyer);
    void ReturnFlyingObjectToPool(FlyingObject& flyer);
    void Clear();

    // --- To the goals

    static constexpr float depth = -10;

    struct Collection {
        FlightKind kind;
        // Where it flies; without one it is counted at once.
        Engine::SceneObject* goal = nullptr;
        // Shown where it lands.
        Engine::Name effect;
        // Counts it, and whatever else follows.
        std::function<void()> onArrival;
        float delay = 0;
        int fromRow = -1;
        // Beside its place, where the arc begins. Without one its template says so.
        std::optional<Engine::Vec3> customStartPosition = {};
    };
    void FlyCollectedObjectToGoal(FlyingObject& flyer, Collection collection);

    void CollectCandy(Candy& candy, float delay);
    // Into a gift wrap. It isn't counted: the wrap is.
    void CollectCandyForGoal(Candy& candy, Engine::SceneObject& target, std::function<void()> onArrival,
                             float delay);
    void CollectMovingGoal(const MovingGoal& goal, FlightKind kind);
    void CollectSpecialBlock(FlyingObject& flyer, SpecialBlockType type, FlightKind kind, int fromRow);

private:
    GameBoard& board;
    PerKind<FlightKind, std::vector<FlyingObject*>> flights;
    PerKind<CandyColor, int> flyingCandies;
};

}  // namespace Rivoze::Source::Match3
