#pragma once

#include <map>

#include "engine/core/Event.h"
#include "game/match3/level/PieceKinds.h"

namespace Rivoze::Source::Match3 {

// What the player has collected in this level. Pieces add themselves; goals are judged against it, and the
// HUD hears of every change.
class GameState {
public:
    // Back to nothing. Drops all listeners too: those of the level before are gone.
    void Reset();

    void AddCandy(CandyColor color);
    void AddElement(ElementType type);
    void AddSpecialBlock(SpecialBlockType type);
    void AddMovingGoal(MovingGoalType type);
    void AddPowerup(PowerupType type);
    // What the end of a won level yields is told apart for its rewards.
    void AddCandyBonusMode(CandyColor color) { ++collectedCandiesBonusMode[color]; }
    void AddPowerupBonusMode(PowerupType type) { ++collectedPowerupsBonusMode[type]; }

    int score = 0;
    PerKind<CandyColor, int> collectedCandies, collectedCandiesBonusMode;
    PerKind<ElementType, int> collectedElements;
    std::map<SpecialBlockType, int> collectedSpecialBlocks;
    PerKind<MovingGoalType, int> collectedMovingGoals;
    PerKind<PowerupType, int> collectedPowerups, collectedPowerupsBonusMode;

    Engine::Event<CandyColor> OnCandyChanged;
    Engine::Event<ElementType> OnElementChanged;
    Engine::Event<SpecialBlockType> OnSpecialBlockChanged;
    Engine::Event<MovingGoalType> OnMovingGoalChanged;
    Engine::Event<PowerupType> OnPowerupChanged;
};

}  // namespace Rivoze::Source::Match3
