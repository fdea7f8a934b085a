/*
 * Converts between calendar dates and ticks through days counted from 1970.
 */
#include "engine/core/DateTime.h"

namespace Engine {

using std::chrono::days;
using std::chrono::sys_days;

DateTime DateTime::FromDate(int year, int month, int day, TimeSpan timeOfDay, DateTimeKind kind) {
    const sys_days date = std::chrono::year{year} / month / day;
    return {unixEpoch + date.time_since_epoch() + timeOfDay, kind};
}

std::chrono::year_month_day DateTime::Date() const {
    return sys_days(std::chrono::floor<days>(SinceUnixEpoch()));
}

// Rounds down rather than toward zero, so the time of day isn't negative before 1970 either.
TimeSpan DateTime::TimeOfDay() const { return SinceUnixEpoch() - std::chrono::floor<days>(SinceUnixEpoch()); }

}  // namespace Engine
