/*
 * Lets a goal piece take its hit like other pieces and then sees that it is counted, along one of
 * two ways that depend on whether it has a flight.
 */
#include "game/match3/pieces/MovingGoal.h"

#include "game/match3/board/CollectionFlights.h"
#include "game/match3/board/GameBoard.h"

namespace Rivoze::Source::Match3 {

MovingGoal::MovingGoal() : Swappable(itsFamily) {
    canNearbyMatchDamage = canPowerupDamage = moveable = true;
    damagedAnimationName = "Damaged";
    damagedVibration = Engine::Haptic::LightImpact;
    destroyedVibration = Engine::Haptic::MediumImpact;
}

bool MovingGoal::TakeDamage(int moveNumber, Engine::Name dmgOrigin, bool onTileExit) {
    if (!Swappable::TakeDamage(moveNumber, dmgOrigin, onTileExit)) return false;
    if (flight) board->collection.CollectMovingGoal(*this, *flight);
    return true;
}

void MovingGoal::UpdateGameState(GameState& state) {
    // One with a flight is left out here, or it would count twice.
    if (!flight) state.AddMovingGoal(type);
}

}  // namespace Rivoze::Source::Match3
