/*
 * Keeps callbacks with the time they were registered, and runs those that are due when Run is
 * called. Run takes the whole list aside, so actions can add to pending or clear it while the pass
 * goes on. What isn't due yet is put back ahead of what was added meanwhile, which keeps the order
 * of registration.
 */
#include "engine/scene/DelayedActionManager.h"

#include <algorithm>
#include <cmath>
#include <iterator>

#include "engine/core/Clock.h"

namespace Engine {

void DelayedActionManager::WhenCreated() {
    if (!Instance) Instance = this;
}

void DelayedActionManager::DelayAction(float delay, std::function<void()> action) {
    // Whole milliseconds are compared, and a part of one counts as the next.
    const auto milliseconds =
        std::chrono::milliseconds(static_cast<std::int64_t>(std::ceil(delay * 1000.0f)));
    pending.push_back({std::move(action), milliseconds, Clock::Current().Stopwatch()});
}

void DelayedActionManager::ClearCache() {
    pending.clear();
    ++clears;
}

void DelayedActionManager::Run() {
    const std::chrono::nanoseconds now = Clock::Current().Stopwatch();
    const auto isDue = [now](const DelayInfo& info) {
        // Elapsed time is rounded down where the delay was rounded up, so nothing runs early:
        // 0.0015 seconds become 2 milliseconds, and 1.9 elapsed count as 1.
        return std::chrono::floor<std::chrono::milliseconds>(now - info.registeredAt) >= info.delay;
    };
    if (std::ranges::none_of(pending, isDue)) return;
    std::vector<DelayInfo> looked = std::exchange(pending, {});
    const std::uint32_t clearsBefore = clears;

    std::vector<DelayInfo> waiting;
    for (DelayInfo& info : looked) {
        // An action may clear the manager: what stood behind it is dropped too.
        if (clears != clearsBefore) return;
        if (!isDue(info)) {
            waiting.push_back(std::move(info));
        } else if (info.action) {
            World::Guard(Object(), info.action);
        }
    }
    // The last action may have cleared too. What was added after the clear is in pending and
    // stays.
    if (clears != clearsBefore) return;
    waiting.insert(waiting.end(), std::make_move_iterator(pending.begin()),
                   std::make_move_iterator(pending.end()));
    pending = std::move(waiting);
}

}  // namespace Engine
