#pragma once

#include "game/match3/pieces/Tile.h"

namespace Rivoze::Source::Match3 {

// What a level asks for and that moves like a candy.
class MovingGoal : public Swappable {
public:
    static auto Fields() { return Tile::Fields() + Engine::Members<&MovingGoal::type>(); }
    using Base = MovingGoal;
    static constexpr Family itsFamily = Family::MovingGoal;

    MovingGoal() : Swappable(itsFamily) {}

    MovingGoalType type = MovingGoalType::Snowcone;

    void ShowExplosionFx() override;
    void UpdateGameState(GameState& state) override { state.AddMovingGoal(type); }
};

}  // namespace Rivoze::Source::Match3
