#pragma once

#include <memory>
#include <string>

#include "engine/data/Members.h"
#include "game/match3/level/GameState.h"

namespace Rivoze::Source::Match3 {

// One thing a level asks for. It is judged against what was collected, and keeps no count of its own.
class Goal {
public:
    static auto Fields() { return Engine::Members<&Goal::priority>(); }
    virtual ~Goal() = default;

    // Below zero when more came than was asked for.
    virtual int NumRemaining(const GameState& state) const = 0;
    bool IsComplete(const GameState& state) const { return NumRemaining(state) <= 0; }
    // The name of what is asked for.
    virtual std::string Kind() const = 0;
    virtual std::string ToString() const = 0;

    // The lower, the more urgent.
    int priority = 0;
};

class AmountGoal : public Goal {
public:
    static auto Fields() { return Goal::Fields() + Engine::Members<&AmountGoal::amount>(); }

    // How many of its kind were collected.
    virtual int Collected(const GameState& state) const = 0;
    int NumRemaining(const GameState& state) const override { return amount - Collected(state); }

    int amount = 1;
};

class CollectCandyGoal : public AmountGoal {
public:
    static auto Fields() { return AmountGoal::Fields() + Engine::Members<&CollectCandyGoal::candyType>(); }
    int Collected(const GameState& state) const override { return state.collectedCandies[candyType]; }
    std::string Kind() const override;
    std::string ToString() const override;

    CandyColor candyType = CandyColor::Blue;
};

class CollectElementGoal : public AmountGoal {
public:
    static auto Fields() {
        return AmountGoal::Fields() + Engine::Members<&CollectElementGoal::elementType>();
    }
    int Collected(const GameState& state) const override { return state.collectedElements[elementType]; }
    std::string Kind() const override;
    std::string ToString() const override;

    ElementType elementType = ElementType::Grass;
};

class CollectSpecialBlockGoal : public AmountGoal {
public:
    static auto Fields() {
        return AmountGoal::Fields() + Engine::Members<&CollectSpecialBlockGoal::specialBlockType>();
    }
    int Collected(const GameState& state) const override;
    std::string Kind() const override;
    std::string ToString() const override;

    SpecialBlockType specialBlockType{};
};

class CollectMovingGoal : public AmountGoal {
public:
    static auto Fields() {
        return AmountGoal::Fields() + Engine::Members<&CollectMovingGoal::movingGoalType>();
    }
    int Collected(const GameState& state) const override {
        return state.collectedMovingGoals[movingGoalType];
    }
    std::string Kind() const override;
    std::string ToString() const override;

    MovingGoalType movingGoalType = MovingGoalType::Snowcone;
};

class ReachScoreGoal : public Goal {
public:
    static auto Fields() { return Goal::Fields() + Engine::Members<&ReachScoreGoal::score>(); }
    int NumRemaining(const GameState& state) const override { return score - state.score; }
    std::string Kind() const override { return "Score"; }
    std::string ToString() const override { return "Reach " + std::to_string(score) + " points"; }

    int score = 0;
};

class DestroyAllChocolateGoal : public Goal {
public:
    static auto Fields() { return Goal::Fields() + Engine::Members<&DestroyAllChocolateGoal::completed>(); }
    int NumRemaining(const GameState&) const override { return completed ? 0 : 1; }
    std::string Kind() const override { return "Chocolate"; }
    std::string ToString() const override { return "Destroy all chocolate"; }

    bool completed = false;
};

}  // namespace Rivoze::Source::Match3
