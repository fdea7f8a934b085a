/*
 * Stores when the game last gained and lost focus, and when it was first launched.
 */
#include "game/state/Sessions.h"

namespace Game {

namespace {

std::int64_t UnixNow() { return Engine::Clock::Current().UtcNow().UnixSeconds(); }

}  // namespace

Sessions::Sessions() : firstLaunch("FirstLaunchDate", static_cast<int>(UnixNow())) {}

std::int64_t Sessions::GetSecondsPassedSinceFirstLaunch() const { return UnixNow() - firstLaunch.Get(); }

void Sessions::ChangeFocus(bool hasFocus) {
    (hasFocus ? sessionStart : sessionEnd).Set(Engine::Clock::Current().LocalNow());
    // Here from 10:00 to 10:05 tells -5 minutes; back at 10:20 tells 15.
    onFocusAction(hasFocus, sessionStart.Get() - sessionEnd.Get());
}

}  // namespace Game
