/*
 * Plays the blocked or the striking animation, waits until it calls Strike, and then plays the
 * matching sound.
 */
#include "game/park/section/Blow.h"

#include "engine/async/Waits.h"
#include "game/sound/Sfx.h"

namespace Game {

Engine::Routine Blow::Fall(bool isBlocked) {
    // Cleared before playing, or an earlier strike would end the wait at once.
    hasStruck = false;
    Get<Engine::Animator>()->Play(isBlocked ? "Blocked" : "Hits");
    while (!hasStruck) co_await Engine::NextFrame();
    PlaySFX(isBlocked ? "sfx_mot_turtle_shield_block" : "sfx_mot_duck_attack_success");
}

}  // namespace Game
