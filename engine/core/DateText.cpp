/*
 * Turns dates and spans into text or a single number, and back. Writing walks through a pattern or
 * joins padded digits; reading goes through a Scanner, which remembers failure, so that the
 * parsers can read on and check once at the end. Local time passes through the current Clock, and
 * ticks are tenths of a microsecond throughout.
 */
#include "engine/core/DateText.h"

#include <algorithm>
#include <charconv>

#include "engine/core/Clock.h"

namespace Engine {
namespace {

using std::chrono::days;
using std::chrono::hours;
using std::chrono::minutes;
using std::chrono::seconds;

constexpr int fractionDigits = 7;
// The end of the year 9999, the last that has a text.
constexpr TimeSpan lastTick{3'155'378'975'999'999'999};

// Fills up with noughts but never cuts: 7 in width 2 is "07", while 2026 in width 2 stays "2026".
std::string Digits(std::int64_t number, std::size_t width) {
    std::string text = std::to_string(number);
    return text.size() < width ? std::string(width - text.size(), '0') + text : text;
}

// Positive where local time is ahead: 09:00 that is 08:00 in UTC gives one hour.
TimeSpan OffsetOf(DateTime date) { return date - Clock::Current().ToUtc(date); }

// The sign is written apart, so that hours and minutes both come from a positive number: -90
// minutes are 90 / 60 = 1 and 90 % 60 = 30, "-01:30".
std::string FormatOffset(TimeSpan offset) {
    const auto size = std::chrono::duration_cast<minutes>(std::chrono::abs(offset)).count();
    return (offset < TimeSpan::zero() ? "-" : "+") + Digits(size / 60, 2) + ":" + Digits(size % 60, 2);
}

// Reads a text from its start; what doesn't fit makes it fail for good.
class Scanner {
public:
    explicit Scanner(std::string_view text) : rest(text) {
        while (rest.starts_with(' ')) rest.remove_prefix(1);
        while (rest.ends_with(' ')) rest.remove_suffix(1);
    }

    bool Skip(char letter) {
        if (!rest.starts_with(letter)) return false;
        rest.remove_prefix(1);
        return true;
    }
    void Expect(char letter) { failed |= !Skip(letter); }

    // Takes the whole run of digits, even when it is too long, and marks the failure. The result
    // is capped as well, so that sums made before the final check stay in range: "75" with a
    // largest of 59 fails and gives 59. With the widths used here, up to 8 digits, an int can't
    // overflow.
    int Number(std::size_t fewest, std::size_t most, int largest) {
        const std::size_t length = CountDigits();
        int number = 0;
        std::from_chars(rest.data(), rest.data() + std::min(length, most), number);
        failed |= length < fewest || length > most || number > largest;
        rest.remove_prefix(length);
        return std::min(number, largest);
    }

    // What stands behind the point, however many digits.
    TimeSpan Fraction() {
        std::string digits(rest.substr(0, CountDigits()));
        failed |= digits.empty();
        rest.remove_prefix(digits.size());
        // Filled up or cut to seven digits, the number is a count of ticks: "25" becomes 2500000,
        // a quarter of a second. Further digits are dropped, not rounded.
        digits.resize(fractionDigits, '0');
        std::int64_t ticks = 0;
        std::from_chars(digits.data(), digits.data() + digits.size(), ticks);
        return TimeSpan(ticks);
    }

    // hh:mm, with or without seconds and their fraction.
    TimeSpan TimeOfDay() {
        TimeSpan time = hours(Number(1, 2, 23));
        Expect(':');
        time += minutes(Number(2, 2, 59));
        if (Skip(':')) {
            time += seconds(Number(2, 2, 59));
            if (Skip('.')) time += Fraction();
        }
        return time;
    }

    std::size_t CountDigits() const { return std::min(rest.find_first_not_of("0123456789"), rest.size()); }
    // Looks ahead without taking anything, so that a parser can choose its form first. The run
    // must have exactly so many digits.
    bool StartsWith(std::size_t digits, char then) const {
        return CountDigits() == digits && digits < rest.size() && rest[digits] == then;
    }
    bool IsAtEnd() const { return rest.empty(); }
    // The one question that decides whether a parse counts; it also refuses leftovers.
    bool HasReadAll() const { return !failed && rest.empty(); }

private:
    std::string_view rest;
    bool failed = false;
};

}  // namespace

std::string FormatDate(DateTime date, std::string_view pattern) {
    const std::chrono::year_month_day day = date.Date();
    const auto time = std::chrono::hh_mm_ss(date.TimeOfDay());
    const std::string fraction = Digits(time.subseconds().count(), fractionDigits);
    std::string text;
    while (!pattern.empty()) {
        const char letter = pattern.front();
        // A run of the same letter is one field, and its length is the width. The last run finds
        // no other letter, so the pattern's size ends it.
        const std::size_t width = std::min(pattern.find_first_not_of(letter), pattern.size());
        pattern.remove_prefix(width);
        switch (letter) {
            case 'y': text += Digits(static_cast<int>(day.year()), width); break;
            case 'M': text += Digits(static_cast<unsigned>(day.month()), width); break;
            case 'd': text += Digits(static_cast<unsigned>(day.day()), width); break;
            case 'H': text += Digits(time.hours().count(), width); break;
            case 'm': text += Digits(time.minutes().count(), width); break;
            case 's': text += Digits(time.seconds().count(), width); break;
            case 'f': text += fraction.substr(0, width); break;
            case 'F': {
                const std::string shown = fraction.substr(0, width);
                // When all digits are noughts, nothing is found, and npos + 1 wraps to 0, which
                // leaves an empty text. The point written just before then goes too: "00.FFF"
                // style endings lose it, while 0.2500000 keeps ".25".
                text += shown.substr(0, shown.find_last_not_of('0') + 1);
                if (text.ends_with('.')) text.pop_back();
                break;
            }
            case 'z': text += FormatOffset(OffsetOf(date)); break;
            case 'K':
                if (date.kind == DateTimeKind::Utc) text += 'Z';
                if (date.kind == DateTimeKind::Local) text += FormatOffset(OffsetOf(date));
                break;
            default: text.append(width, letter);
        }
    }
    return text;
}

std::string ToISO8601String(DateTime date) {
    // The Z in the pattern is a plain letter and converts nothing, so the date must be in UTC
    // before it is written.
    if (date.kind != DateTimeKind::Utc) date = Clock::Current().ToUtc(date);
    return FormatDate(date, "yyyy-MM-ddTHH:mm:ssZ");
}

std::optional<DateTime> ParseDate(std::string_view text) {
    Scanner scanner(text);
    int year = 0, month = 0, day = 0;
    // Four digits and a dash mean year first; everything else is read as month/day/year.
    if (scanner.StartsWith(4, '-')) {
        year = scanner.Number(4, 4, 9999);
        scanner.Expect('-');
        month = scanner.Number(2, 2, 12);
        scanner.Expect('-');
        day = scanner.Number(2, 2, 31);
    } else {
        month = scanner.Number(1, 2, 12);
        scanner.Expect('/');
        day = scanner.Number(1, 2, 31);
        scanner.Expect('/');
        year = scanner.Number(4, 4, 9999);
    }
    TimeSpan time{};
    if (scanner.Skip('T') || scanner.Skip(' ')) time = scanner.TimeOfDay();
    DateTimeKind kind = DateTimeKind::Unspecified;
    scanner.Skip(' ');
    if (scanner.Skip('Z')) {
        kind = DateTimeKind::Utc;
    } else if (!scanner.IsAtEnd()) {
        kind = DateTimeKind::Local;
        const bool isBehind = scanner.Skip('-');
        if (!isBehind) scanner.Expect('+');
        const TimeSpan offset = scanner.TimeOfDay();
        // An offset is taken away to reach UTC: 09:00+01:00 becomes 08:00. The time may fall below
        // zero or pass a day, which FromDate carries over into the date.
        time += isBehind ? offset : -offset;
    }
    // The scanner lets every month have 31 days; this refuses 30 February, and the year 0.
    const bool exists = (std::chrono::year(year) / month / day).ok() && year > 0;
    if (!scanner.HasReadAll() || !exists) return std::nullopt;
    DateTime date = DateTime::FromDate(year, month, day, time);
    if (kind == DateTimeKind::Local) date = Clock::Current().ToLocal(date);
    // The offset or the local time can push a date just past the first or last year, so it is held
    // within them.
    return DateTime{std::clamp(date.sinceYearOne, TimeSpan::zero(), lastTick), kind};
}

std::string FormatTimeSpan(TimeSpan span) {
    // Cuts toward zero, so days and rest have the same sign: -36 hours are -1 day and -12 hours,
    // written "-1.12:00:00". The sign comes from the whole span, since days may be 0 when it is
    // negative.
    const auto whole = std::chrono::duration_cast<days>(span);
    const auto time = std::chrono::hh_mm_ss(std::chrono::abs(span - whole));
    std::string text = span < TimeSpan::zero() ? "-" : "";
    if (whole != days::zero()) text += std::to_string(std::abs(whole.count())) + ".";
    text += Digits(time.hours().count(), 2) + ":" + Digits(time.minutes().count(), 2) + ":" +
            Digits(time.seconds().count(), 2);
    if (time.subseconds() != TimeSpan::zero()) {
        text += "." + Digits(time.subseconds().count(), fractionDigits);
    }
    return text;
}

std::optional<TimeSpan> ParseTimeSpan(std::string_view text) {
    // What a span of 64 bits can hold.
    constexpr int mostDays = 10'675'198;
    Scanner scanner(text);
    const bool isNegative = scanner.Skip('-');
    TimeSpan span{};
    // One or two digits before a colon are hours; any other start must be days. So "5" is five
    // days and "5:00" five hours.
    const bool hasDays = !scanner.StartsWith(1, ':') && !scanner.StartsWith(2, ':');
    // The limit is a day below the last whole one that fits, which leaves room for the time added
    // next.
    if (hasDays) span = days(scanner.Number(1, 8, mostDays));
    if (!hasDays || scanner.Skip('.')) span += scanner.TimeOfDay();
    if (!scanner.HasReadAll()) return std::nullopt;
    return isNegative ? -span : span;
}

// The kind stands in the two highest bits, ticks in the others.
constexpr std::uint64_t tickBits = (std::uint64_t(1) << 62) - 1;
// Neither bit means that the kind is unspecified. The last tick of 9999, about 3.16e18, is below
// 2^62, about 4.61e18, so the ticks don't reach the kind's bits.
constexpr std::uint64_t utcBit = std::uint64_t(1) << 62, localBit = std::uint64_t(1) << 63;

std::int64_t ToBinary(DateTime date) {
    const DateTime stored = date.kind == DateTimeKind::Local ? Clock::Current().ToUtc(date) : date;
    // A local date early in year 1 can be negative in UTC. The mask keeps its lower 62 bits, from
    // which DateFromBinary restores it.
    auto bits = static_cast<std::uint64_t>(stored.sinceYearOne.count()) & tickBits;
    if (date.kind == DateTimeKind::Utc) bits |= utcBit;
    if (date.kind == DateTimeKind::Local) bits |= localBit;
    return static_cast<std::int64_t>(bits);
}

std::optional<DateTime> DateFromBinary(std::int64_t binary) {
    const auto bits = static_cast<std::uint64_t>(binary);
    DateTime date{TimeSpan(static_cast<std::int64_t>(bits & tickBits))};
    // One hour before year 1 is stored as 2^62 less 36'000'000'000, far above any date, and taking
    // 2^62 away gives the negative ticks back. The spare day is for places west of Greenwich,
    // where the end of 9999 lies later in UTC.
    if (bits & localBit) {
        // East of Greenwich, the first hours of year 1 lie before it in UTC.
        if (date.sinceYearOne > lastTick + days(1)) date = date - TimeSpan(std::int64_t(1) << 62);
        date.kind = DateTimeKind::Utc;
        date = Clock::Current().ToLocal(date);
    } else if (bits & utcBit) {
        date.kind = DateTimeKind::Utc;
    }
    // 62 bits can hold more than the last tick, so a number that ToBinary didn't make may be no
    // date.
    if (date.sinceYearOne < TimeSpan::zero() || date.sinceYearOne > lastTick) return std::nullopt;
    return date;
}

}  // namespace Engine
