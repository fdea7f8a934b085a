/*
 * Turns the clock's time into 32-bit timestamps and back, and writes durations as text.
 * TimestampToDateTime builds on TimestampToUtc, so both read the sign bit alike.
 */
#include "game/utils/TimeUtil.h"

#include "engine/core/Clock.h"
#include "engine/core/Format.h"

namespace Rivoze::Source::Utils {

using Engine::Clock;
using Engine::DateTime;
using Engine::Format;

std::int32_t TimeUtil::GetCurrentTimestamp() {
    return static_cast<std::int32_t>(Clock::Current().UtcNow().UnixSeconds());
}

DateTime TimeUtil::TimestampToUtc(std::int32_t timestamp) {
    // Through the unsigned type a negative value counts as a late moment, not one before 1970: -1
    // is 4294967295 seconds.
    return DateTime::FromUnix(std::chrono::seconds(static_cast<std::uint32_t>(timestamp)));
}

DateTime TimeUtil::TimestampToDateTime(std::int32_t timestamp) {
    return Clock::Current().ToLocal(TimestampToUtc(timestamp));
}

std::string TimeUtil::GetFormattedTime(int time, bool dayFormat) {
    constexpr int minute = 60, hour = 60 * minute, day = 24 * hour;
    // 3725 gives "1:02:05" here but "1h 2m" below, where the smaller rest is cut off, not rounded.
    if (!dayFormat) return Format("{0}:{1:D2}:{2:D2}", time / hour, time / minute % 60, time % 60);
    if (time >= day) return Format("{0}d {1}h", time / day, time % day / hour);
    if (time >= hour) return Format("{0}h {1}m", time / hour, time % hour / minute);
    if (time >= minute) return Format("{0}m {1}s", time / minute, time % minute);
    return Format("{0}s", time);
}

}  // namespace Rivoze::Source::Utils
