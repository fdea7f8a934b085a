/*
 * Counts the seconds a led player lingers away from the home page and, past two, points the finger
 * at the home tab, acting only when the answer changes.
 */
#include "game/park/pages/WayBackHint.h"

#include "engine/core/Clock.h"

namespace Game {

void WayBackHint::EveryFrame() {
    constexpr float patience = 2;
    const bool isWaiting = scroller->WasLed() && !scroller->IsAtHome() && scroller->MayTurn();
    waited = isWaiting ? waited + Engine::Clock::Current().DeltaSeconds() : 0;
    const bool isNeeded = waited > patience;
    if (isNeeded == finger->Object().IsActiveSelf()) return;
    isNeeded ? finger->PointAt(bar->TabAt(scroller->Home()).Object()) : finger->Object().SetActive(false);
}

}  // namespace Game
