#pragma once

#include <chrono>
#include <functional>
#include <vector>

#include "engine/core/Service.h"
#include "engine/scene/Component.h"

namespace Engine {

// What components do after a time: `After(0.5f, [this] { ... })`. It is measured on the stopwatch, which
// heeds neither pauses nor the game's pace. An action goes with its component.
class DelayedActions : public Service<DelayedActions> {
public:
    void Add(Component& owner, float seconds, std::function<void()> action);
    // Drops what a component still has to do.
    void Drop(const Component& owner);

    // The frame's pass over what is due, in the order in which it was added. What an action adds waits for
    // the next frame.
    void Run();

private:
    struct Delayed {
        Handle<Component> owner;
        std::function<void()> action;
        std::chrono::milliseconds delay;
        std::chrono::nanoseconds addedAt;
    };

    std::vector<Delayed> pending;
    std::vector<Delayed> looked;  // those of the pass under way
};

}  // namespace Engine
