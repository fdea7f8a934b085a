/*
 * Counts what is collected, by kind, and tells listeners. The Add methods here raise the count
 * before the event, so a listener that reads the total already finds the new one.
 */
#include "game/match3/level/GameState.h"

namespace Rivoze::Source::Match3 {

void GameState::Reset() {
    score = 0;
    collectedCandies = collectedCandiesBonusMode = {};
    collectedElements = {};
    collectedSpecialBlocks = {};
    collectedMovingGoals = {};
    collectedPowerups = collectedPowerupsBonusMode = {};
    // Listeners go without hearing of the zeroed counts, so whoever needs events must subscribe
    // after a reset.
    OnCandyChanged.Clear();
    OnElementChanged.Clear();
    OnSpecialBlockChanged.Clear();
    OnMovingGoalChanged.Clear();
    OnPowerupChanged.Clear();
}

void GameState::AddCandy(CandyColor color) {
    ++collectedCandies[color];
    OnCandyChanged(color);
}

void GameState::AddElement(ElementType type) {
    ++collectedElements[type];
    OnElementChanged(type);
}

void GameState::AddSpecialBlock(SpecialBlockType type) {
    // The map creates a missing kind at zero, so the first one collected gives 1.
    ++collectedSpecialBlocks[type];
    OnSpecialBlockChanged(type);
}

void GameState::AddMovingGoal(MovingGoalType type) {
    ++collectedMovingGoals[type];
    OnMovingGoalChanged(type);
}

void GameState::AddPowerup(PowerupType type) {
    ++collectedPowerups[type];
    OnPowerupChanged(type);
}

}  // namespace Rivoze::Source::Match3
