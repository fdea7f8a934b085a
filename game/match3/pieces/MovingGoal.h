#pragma once

#include <optional>

#include "game/match3/flights/FlyingObject.h"
#include "game/match3/pieces/Tile.h"

namespace Rivoze::Source::Match3 {

// What a level asks for and that moves like a candy.
class MovingGoal : public Swappable {
public:
    static auto Fields() {
        return Tile::Fields() + Engine::Members<&MovingGoal::type, &MovingGoal::flight>();
    }
    using Base = MovingGoal;
    static constexpr Family itsFamily = Family::MovingGoal;

    // Most of them a match beside them breaks, or whatever explodes.
    MovingGoal();

    MovingGoalType type = MovingGoalType::Snowcone;

    // Where it stands it is about to be collected. The board isn't at rest before.
    virtual bool IsLeaving() const { return false; }

    bool TakeDamage(int moveNumber, Engine::Name dmgOrigin, bool onTileExit) override;
    void UpdateGameState(GameState& state) override;

protected:
    // Those that fly to their goal are counted there.
    std::optional<FlightKind> flight;
};

}  // namespace Rivoze::Source::Match3
