#pragma once

#include "engine/core/Name.h"
#include "game/match3/level/PieceKinds.h"

namespace Rivoze::Source::Match3 {

// The effects that belong to kinds of pieces. Empty where a kind has none.
struct PieceEffects {
    static Engine::Name Explosion(CandyColor color);
    static Engine::Name Explosion(PowerupType type);
    static Engine::Name Explosion(ElementType type);
    static Engine::Name Explosion(SpecialBlockType type);
    static Engine::Name Explosion(MovingGoalType type);
    // Where what was collected meets its goal.
    static Engine::Name Collected(SpecialBlockType type);
    static Engine::Name Collected(MovingGoalType type);
};

}  // namespace Rivoze::Source::Match3
