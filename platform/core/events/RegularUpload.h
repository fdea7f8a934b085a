#pragma once

#include <chrono>
#include <functional>

#include "engine/core/Event.h"

namespace Vuderaz::Platform {

class PlatformApplicationEvents;

// Sends something off every so often while the game is in front of the player, and at once when it is put
// away, since it may never come back.
class RegularUpload {
public:
    using Interval = std::function<std::chrono::milliseconds()>;

    // The interval is asked for anew each time.
    RegularUpload(PlatformApplicationEvents& events, Interval interval, std::function<void()> upload);
    void Dispose();

private:
    void BeginInterval();
    void EveryFrame();

    PlatformApplicationEvents& events;
    Interval interval;
    std::function<void()> upload;
    std::chrono::nanoseconds due{};
    Engine::Subscription frames, leaving, returning;
};

}  // namespace Vuderaz::Platform
