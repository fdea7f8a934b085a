#include "backend/Pace.h"

#include <algorithm>

#include "engine/core/Clock.h"

namespace Backend {

bool Pace::Allows(const std::string& who) {
    const std::chrono::nanoseconds now = Engine::Clock::Current().Stopwatch();
    if (restedAt.size() >= mostBeforeCleaning) {
        std::erase_if(restedAt, [now](const auto& entry) { return entry.second <= now; });
        mostBeforeCleaning = std::max<std::size_t>(1'000, 2 * restedAt.size());
    }
    std::chrono::nanoseconds& rested = restedAt[who];
    const std::chrono::nanoseconds next = std::max(rested, now) + again;
    if (next - now > atOnce * again) return false;
    rested = next;
    return true;
}

}  // namespace Backend
