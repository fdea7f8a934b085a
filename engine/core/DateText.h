#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/DateTime.h"

namespace Engine {

// Dates and spans as files and servers want them, alike in every language. Whoever turns to or from local
// time needs the clock, and so the game's own thread.

// Writes a date as the pattern asks; all other letters stand as they are:
//
//     yyyy MM dd HH mm ss    with all their digits
//     fff, FFF               so many digits of the second's fraction; F drops noughts at the end,
//                            and the point before them when nothing is left
//     zzz                    the offset from UTC: +01:00
//     K                      Z for UTC, the offset for local time, nothing when it isn't known which
std::string FormatDate(DateTime date, std::string_view pattern);

// As exact as need be, and so that it reads back the same: 2026-01-05T09:00:00.25+01:00
inline std::string ToIsoText(DateTime date) { return FormatDate(date, "yyyy-MM-ddTHH:mm:ss.FFFFFFFK"); }
// The same moment in UTC, by whole seconds: 2026-01-05T08:00:00Z
std::string ToISO8601String(DateTime date);

// Reads 2026-01-05, 2026-01-05T09:00:00.25+01:00 and 01/05/2026 09:00:00, each with or without the time, its
// fraction and its offset. Z gives UTC, an offset gives local time.
std::optional<DateTime> ParseDate(std::string_view text);

// -1.02:03:04.5000000: days and the fraction only when there are any.
std::string FormatTimeSpan(TimeSpan span);
// Also without seconds, or a number of days alone.
std::optional<TimeSpan> ParseTimeSpan(std::string_view text);

// One number that holds the date and its kind, for the store. Local time is kept as the moment it stands for,
// and so reads right also after a journey.
std::int64_t ToBinary(DateTime date);
std::optional<DateTime> DateFromBinary(std::int64_t binary);

}  // namespace Engine
