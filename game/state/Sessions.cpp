#include "game/state/Sessions.h"

namespace Game {

namespace {

std::int64_t Now() { return Engine::Clock::Current().UtcNow().UnixSeconds(); }

}  // namespace

Sessions::Sessions() {
    if (!firstLaunch.Read()) firstLaunch.Write(static_cast<std::int32_t>(Now()));
}

std::int64_t Sessions::GetSecondsPassedSinceFirstLaunch() const {
    return Now() - firstLaunch.Read().value_or(0);
}

void Sessions::ChangeFocus(bool hasFocus) {
    (hasFocus ? sessionStart : sessionEnd).StoreDateTime(Engine::Clock::Current().LocalNow());
    onFocusAction(hasFocus, sessionStart.RetrieveDateTime() - sessionEnd.RetrieveDateTime());
}

}  // namespace Game
