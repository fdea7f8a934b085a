#include "game/state/Sessions.h"

namespace Game {

namespace {

std::int64_t Now() { return Engine::Clock::Current().UtcNow().UnixSeconds(); }

}  // namespace

Sessions::Sessions() : firstLaunch("FirstLaunchDate", static_cast<int>(Now())) {}

std::int64_t Sessions::GetSecondsPassedSinceFirstLaunch() const { return Now() - firstLaunch.Get(); }

void Sessions::ChangeFocus(bool hasFocus) {
    (hasFocus ? sessionStart : sessionEnd).Set(Engine::Clock::Current().LocalNow());
    onFocusAction(hasFocus, sessionStart.Get() - sessionEnd.Get());
}

}  // namespace Game
