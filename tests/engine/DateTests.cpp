/*
 * Checks how dates and spans of time are written as text or as a stored number and read back, and
 * how they follow the local zone. The fixture sets a zone three and a half hours behind UTC; the
 * functions that write and read take no clock and still go by that offset. The constructor sets it
 * again for each test, since one of them changes it on the way. The last test leaves the fixture
 * aside and reads the zone of the system.
 */
#include <gtest/gtest.h>

#include "engine/core/Clock.h"
#include "engine/core/DateText.h"

namespace Engine {
namespace {

using namespace std::chrono_literals;
using Kind = DateTimeKind;

class DateTest : public testing::Test {
protected:
    DateTest() { clock.SetZoneOffset(-(3h + 30min)); }

    Clock clock{Clock::Source::Hand};
};

constexpr TimeSpan quarterPast = 14h + 7min + 9s + 250ms;

TEST_F(DateTest, TextsReadBackAsTheSameMomentOfTheSameKind) {
    // The kind decides how the text ends: Z for UTC, the offset for local time, nothing if
    // unspecified. TimeSpan(1) is the smallest step, a ten-millionth of a second, and zeros at the
    // end of a fraction are dropped.
    const std::pair<DateTime, const char*> cases[]{
        {DateTime::FromDate(2024, 3, 5, quarterPast, Kind::Utc), "2024-03-05T14:07:09.25Z"},
        {DateTime::FromDate(2024, 3, 5, quarterPast, Kind::Local), "2024-03-05T14:07:09.25-03:30"},
        {DateTime::FromDate(2024, 3, 5, quarterPast, Kind::Unspecified), "2024-03-05T14:07:09.25"},
        {DateTime::FromDate(2024, 2, 29, TimeSpan(1), Kind::Utc), "2024-02-29T00:00:00.0000001Z"},
        {DateTime::FromDate(1, 1, 1, {}, Kind::Unspecified), "0001-01-01T00:00:00"},
        {DateTime::FromDate(9999, 12, 31, 24h - TimeSpan(1), Kind::Utc), "9999-12-31T23:59:59.9999999Z"},
    };
    for (const auto& [date, text] : cases) {
        EXPECT_EQ(ToIsoText(date), text);
        const std::optional<DateTime> read = ParseDate(text);
        ASSERT_TRUE(read) << text;
        EXPECT_EQ(*read, date) << text;
        // The kind is compared by itself, in the text as in the stored form, because losing it
        // would change how the date is read later.
        EXPECT_EQ(read->kind, date.kind) << text;

        const std::optional<DateTime> stored = DateFromBinary(ToBinary(date));
        ASSERT_TRUE(stored) << text;
        EXPECT_EQ(*stored, date) << text;
        EXPECT_EQ(stored->kind, date.kind) << text;
    }
}

TEST_F(DateTest, OtherFormsOfTheSameDate) {
    const DateTime utc = DateTime::FromDate(2024, 3, 5, quarterPast);
    // 14:07:09.25 in UTC is 10:37:09.25 here.
    const DateTime local = clock.ToLocal(utc);
    EXPECT_EQ(ToISO8601String(local), "2024-03-05T14:07:09Z");
    // A date of no kind counts as local, so 10:37:09 is written as 14:07:09Z.
    EXPECT_EQ(ToISO8601String({local.sinceYearOne, Kind::Unspecified}), "2024-03-05T14:07:09Z");
    EXPECT_EQ(FormatDate(utc, "MM/dd/yyyy HH:mm:ss zzz"), "03/05/2024 14:07:09 +00:00");
    EXPECT_EQ(FormatDate(local, "yyyy-MM-ddTHH:mm:ss.fffzzz"), "2024-03-05T10:37:09.250-03:30");
    EXPECT_EQ(FormatDate(utc, "yyyy-MM-ddTHH:mm:ss.fffffffZ"), "2024-03-05T14:07:09.2500000Z");

    EXPECT_EQ(ParseDate("03/05/2024 14:07:09"), utc - 250ms);
    EXPECT_EQ(ParseDate("03/05/2024 14:07:09 +00:00"), local - 250ms);
    // An offset in the text is reckoned into local time: 16:07 at +02:00 is 14:07 in UTC and 10:37
    // here.
    EXPECT_EQ(ParseDate("2024-03-05T16:07:09.25+02:00"), local);
    EXPECT_EQ(ParseDate("2024-03-05"), utc - quarterPast);
    // Days that don't exist, hour 24, the year 0, single digits, dangling signs and the day before
    // the month are all refused rather than mended.
    for (const char* wrong : {"", "soon", "2024-02-30", "2023-02-29T00:00:00Z", "2024-03-05T24:00:00",
                              "2024-3-5", "2024-03-05T14:07:09+", "2024-03-05T14:07:09.Z", "0000-01-01",
                              "05.03.2024", "2024-03-05T14:07:09Zulu", "13/01/2024", "2024-03-05T14"}) {
        EXPECT_FALSE(ParseDate(wrong)) << wrong;
    }
}

// As other devices have stored them.
TEST_F(DateTest, StoredDatesFollowTheTraveller) {
    const DateTime local = DateTime::FromDate(2024, 3, 5, 10h, Kind::Local);
    const std::int64_t stored = ToBinary(local);
    EXPECT_LT(stored, 0);
    clock.SetZoneOffset(2h);
    // What is stored is the moment, not the reading of the clock: 10:00 at -03:30 is 13:30 in UTC,
    // which is 15:30 at +02:00.
    EXPECT_EQ(DateFromBinary(stored), DateTime::FromDate(2024, 3, 5, 15h + 30min, Kind::Local));

    // The first hour of all, where it begins before UTC's.
    const DateTime first = DateTime::FromDate(1, 1, 1, 1h, Kind::Local);
    // At +02:00 this is 23:00 in UTC on the day before the first one, and it must come back all
    // the same.
    EXPECT_EQ(DateFromBinary(ToBinary(first)), first);
    EXPECT_FALSE(DateFromBinary(std::numeric_limits<std::int64_t>::max()));
    EXPECT_EQ(ToBinary(DateTime::FromDate(1970, 1, 1)), 5'233'041'986'427'387'904);
}

TEST_F(DateTest, SpansOfTime) {
    const std::pair<TimeSpan, const char*> cases[]{
        {{}, "00:00:00"},
        {1250ms, "00:00:01.2500000"},
        {-3min, "-00:03:00"},
        {26h, "1.02:00:00"},
        {-(24h + TimeSpan(1)), "-1.00:00:00.0000001"},
    };
    for (const auto& [span, text] : cases) {
        EXPECT_EQ(FormatTimeSpan(span), text);
        EXPECT_EQ(ParseTimeSpan(text), span) << text;
    }
    // A number alone means days, and two parts mean hours and minutes.
    EXPECT_EQ(ParseTimeSpan("3"), 72h);
    EXPECT_EQ(ParseTimeSpan("5:30"), 5h + 30min);
    // Hours end at 23, since more belong into the days. The lone 99999999 would be about 8.6e19
    // steps of 100 ns, more than 64 bits hold.
    for (const char* wrong : {"", "-", "24:00:00", "1.", "00:60", "1.2.03:04", "99999999", "00:00:00x"}) {
        EXPECT_FALSE(ParseTimeSpan(wrong)) << wrong;
    }
}

TEST(ClockTest, AGameThatStaysOpenOnAJourneyGoesByTheZoneWhereItIs) {
    const Clock clock;
    // In TZ the number is what must be added to local time to get UTC, so HST10 lies ten hours
    // behind. The clock was made before the zone changes and has to notice.
    for (const auto& [zone, hours] : {std::pair("HST10", -10), {"JST-9", 9}}) {
        ::setenv("TZ", zone, 1);
        // The two times are read one after the other, so their difference is rounded to whole
        // hours.
        EXPECT_EQ(std::chrono::round<std::chrono::hours>(clock.LocalNow() - clock.UtcNow()).count(), hours);
    }
    ::unsetenv("TZ");
}

}  // namespace
}  // namespace Engine
