#pragma once

#include <chrono>
#include <functional>
#include <vector>

#include "engine/scene/World.h"

namespace Engine {

// Runs callbacks after a time on the stopwatch, which heeds neither pauses nor the game's pace. One stands in
// the level scene, and its pending actions go with it.
class DelayedActionManager : public Component {
public:
    // The first manager that is still there.
    static inline Handle<DelayedActionManager> Instance;

    void DelayAction(float delay, std::function<void()> action);
    // Drops all that is pending without running it.
    void ClearCache();
    bool HasPending() const { return !pending.empty(); }

    // The frame's pass over what is due, in order of registration. An action added by another waits for the
    // next frame.
    void Run();

    void WhenCreated() override;

private:
    struct DelayInfo {
        std::function<void()> action;
        std::chrono::milliseconds delay;
        std::chrono::nanoseconds registeredAt;
    };

    std::vector<DelayInfo> pending;
    std::uint32_t clears = 0;
};

}  // namespace Engine
