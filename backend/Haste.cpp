#include "backend/Haste.h"

#include <algorithm>

#include "engine/core/Clock.h"

namespace Backend {

using std::chrono::nanoseconds;

nanoseconds Haste::Of(const std::string& who) const {
    const auto found = restedAt.find(who);
    const nanoseconds now = Engine::Clock::Current().Stopwatch();
    return found == restedAt.end() ? nanoseconds::zero() : std::max(found->second - now, nanoseconds::zero());
}

void Haste::Add(const std::string& who, nanoseconds more) {
    const nanoseconds now = Engine::Clock::Current().Stopwatch();
    if (restedAt.size() >= mostBeforeCleaning) {
        std::erase_if(restedAt, [now](const auto& entry) { return entry.second <= now; });
        mostBeforeCleaning = std::max<std::size_t>(1'000, 2 * restedAt.size());
    }
    nanoseconds& rested = restedAt[who];
    rested = std::max(rested, now) + more;
}

}  // namespace Backend
