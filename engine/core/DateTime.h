#pragma once

#include <chrono>
#include <compare>
#include <cstdint>

namespace Engine {

// A span in ticks of 100 nanoseconds, the unit in which dates are stored and sent.
using TimeSpan = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;

enum class DateTimeKind { Unspecified, Utc, Local };

// A date and time of day, counted in ticks since 1 January of year 1, and what clock it was read from.
struct DateTime {
    TimeSpan sinceYearOne{};
    DateTimeKind kind = DateTimeKind::Unspecified;

    static DateTime FromUnix(TimeSpan sinceUnixEpoch) {
        return {unixEpoch + sinceUnixEpoch, DateTimeKind::Utc};
    }
    static DateTime FromDate(int year, int month, int day, TimeSpan timeOfDay = {},
                             DateTimeKind kind = DateTimeKind::Utc);

    TimeSpan SinceUnixEpoch() const { return sinceYearOne - unixEpoch; }
    std::int64_t UnixSeconds() const {
        return std::chrono::floor<std::chrono::seconds>(SinceUnixEpoch()).count();
    }
    std::int64_t UnixMilliseconds() const {
        return std::chrono::floor<std::chrono::milliseconds>(SinceUnixEpoch()).count();
    }
    std::chrono::year_month_day Date() const;
    TimeSpan TimeOfDay() const;

    friend DateTime operator+(DateTime date, TimeSpan span) { return {date.sinceYearOne + span, date.kind}; }
    friend DateTime operator-(DateTime date, TimeSpan span) { return {date.sinceYearOne - span, date.kind}; }
    friend TimeSpan operator-(DateTime a, DateTime b) { return a.sinceYearOne - b.sinceYearOne; }
    // Compares the readings alone; bring both to the same kind first.
    friend auto operator<=>(DateTime a, DateTime b) { return a.sinceYearOne <=> b.sinceYearOne; }
    friend bool operator==(DateTime a, DateTime b) { return a.sinceYearOne == b.sinceYearOne; }

    static constexpr TimeSpan unixEpoch{621'355'968'000'000'000};
};

}  // namespace Engine
