#pragma once

#include "engine/core/Clock.h"
#include "engine/core/Event.h"
#include "game/state/Stored.h"

namespace Game {

// When the player came and went.
class Sessions {
public:
    Sessions();

    // Told with every change: whether the player is there, and how long they were away. On leaving, that is
    // how long they had been there, below 0.
    Engine::Event<bool, Engine::TimeSpan> onFocusAction;

    void ChangeFocus(bool hasFocus);

    std::int64_t GetSecondsPassedSinceFirstLaunch() const;

private:
    Stored<Engine::DateTime> sessionStart{"sessionStart", Engine::Clock::Current().LocalNow()};
    Stored<Engine::DateTime> sessionEnd{"sessionEnd", Engine::Clock::Current().LocalNow()};
    Stored<int> firstLaunch;  // in seconds since 1970
};

}  // namespace Game
