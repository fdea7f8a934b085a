#pragma once

#include <cstdint>
#include <string>

#include "engine/core/DateTime.h"

namespace Rivoze::Source::Utils {

// Moments as stored values keep them: whole seconds since 1970, without a sign, so that they last until 2106.
// Promised to other programs.
struct TimeUtil {
    static std::int32_t GetCurrentTimestamp();
    static Engine::DateTime TimestampToUtc(std::int32_t timestamp);
    // On the player's own clock.
    static Engine::DateTime TimestampToDateTime(std::int32_t timestamp);

    // How many seconds are left, by the two largest units: "1d 1h", "1h 2m", "2m 5s", "59s"; or as a clock
    // that counts hours on: "25:01:01".
    static std::string GetFormattedTime(int time, bool dayFormat);
};

}  // namespace Rivoze::Source::Utils
