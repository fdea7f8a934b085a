#pragma once

#include "engine/core/Clock.h"
#include "engine/core/Event.h"
#include "game/state/Trackable.h"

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
    TrackableDateTime sessionStart{"sessionStart", Engine::Clock::Current().LocalNow()};
    TrackableDateTime sessionEnd{"sessionEnd", Engine::Clock::Current().LocalNow()};
    StoredEntry<std::int32_t> firstLaunch{"FirstLaunchDate"};  // in seconds since 1970
};

}  // namespace Game
