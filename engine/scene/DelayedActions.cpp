/*
 * Runs actions after a delay on behalf of components, and forgets those whose owner is gone.
 * During a pass the entries stand in looked, a member, so that Drop can reach them as well as the
 * new ones in pending. An entry without an owner counts as done and is swept out after the pass.
 */
#include "engine/scene/DelayedActions.h"

#include <algorithm>
#include <cmath>
#include <iterator>

#include "engine/core/Clock.h"
#include "engine/scene/World.h"

namespace Engine {

void DelayedActions::Add(Component& owner, float seconds, std::function<void()> action) {
    // Whole milliseconds are compared, and a part of one counts as the next.
    const auto delay = std::chrono::milliseconds(static_cast<std::int64_t>(std::ceil(seconds * 1000.0f)));
    pending.push_back({owner, std::move(action), delay, Clock::Current().Stopwatch()});
}

void DelayedActions::Drop(const Component& owner) {
    std::erase_if(pending, [&](const Delayed& delayed) { return delayed.owner == &owner; });
    for (Delayed& delayed : looked) {
        // Run may be walking this list, so the entry is only marked; erasing it would shift the
        // others under the loop.
        if (delayed.owner == &owner) delayed.owner = nullptr;
    }
}

void DelayedActions::Run() {
    const std::chrono::nanoseconds now = Clock::Current().Stopwatch();
    const auto isDue = [now](const Delayed& delayed) {
        return std::chrono::floor<std::chrono::milliseconds>(now - delayed.addedAt) >= delayed.delay;
    };
    if (std::ranges::none_of(pending, isDue)) return;
    // Looked is empty between passes, so pending is now empty and takes what actions add; that
    // waits for the next pass.
    std::swap(looked, pending);
    for (Delayed& delayed : looked) {
        if (!delayed.owner || !isDue(delayed)) continue;
        // Its action may drop all others of its owner.
        const std::function<void()> action = std::move(delayed.action);
        const Handle<Component> owner = std::exchange(delayed.owner, nullptr);
        World::Guard(owner->Object(), action);
    }
    std::erase_if(looked, [](const Delayed& delayed) { return !delayed.owner; });
    looked.insert(looked.end(), std::make_move_iterator(pending.begin()),
                  std::make_move_iterator(pending.end()));
    // Leaves looked empty again, as the next swap needs.
    pending = std::exchange(looked, {});
}

}  // namespace Engine
