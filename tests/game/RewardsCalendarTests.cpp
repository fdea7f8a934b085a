/*
 * Checks which door of the rewards calendar opens on which day, and that its gifts are booked once
 * and at once. The tests set the clock by hand, forwards, backwards and across time zones, and
 * collect as a player would: ask whether something is due, take today's page and hand it back to
 * Collect. State is kept in the global player data and calendar, so the order of visits within a
 * test matters.
 */
#include <gtest/gtest.h>

#include "engine/core/Journal.h"
#include "engine/frame/Runtime.h"
#include "game/park/calendar/RewardsCalendar.h"
#include "game/startup/Startup.h"
#include "game/state/GlobalManager.h"
#include "game/state/Lessons.h"
#include "protocol/reward.pb.h"

namespace Game {
namespace {

using Engine::DateTime;

class RewardsCalendarTest : public testing::Test {
protected:
    // The lessons are skipped and the level raised after Prepare, so that the calendar is open to
    // the player from the first visit on.
    RewardsCalendarTest() {
        Engine::Journal::Instance().SetEcho(false);
        Prepare(runtime);
        Lessons::Skip(Lessons::Which::All);
        player().matchLevel.Set(30);
        SetDay(1);
    }

    static PlayerData& player() { return GlobalManager::Instance().playerData; }
    static RewardsCalendar& calendar() { return RewardsCalendar::Instance(); }

    // Counted from the first of June.
    void SetDay(int day, int hour = 12) {
        // Day 1 at hour 0 is midnight UTC on the first of June, so day 31 is the first of July.
        // Zero and negative days simply lie before June.
        Engine::Clock::Current().SetUtcNow(DateTime::FromDate(2026, 6, 1) + std::chrono::days(day - 1) +
                                           std::chrono::hours(hour));
    }
    // The number of the door that was opened; 0 where nothing was due.
    int Collect() {
        if (!calendar().IsDue()) return 0;
        const RewardsCalendar::Page page = calendar().Today();
        calendar().Collect(page);
        // Pages count doors from 0. Adding 1 leaves 0 free to mean that nothing was due.
        return page.door + 1;
    }

    Engine::Runtime runtime{
        {Engine::Clock::Source::Hand, {LOOPRIDE_SOURCE "/content", LOOPRIDE_BUILT_CONTENT}}};
};

TEST_F(RewardsCalendarTest, DaysInARowLeadFromDoorToDoorAndNoClockPaysADayTwice) {
    // Used as a count of days, nearly eleven years.
    constexpr int years = 4000;
    const struct {
        int day, door;
        // Rows build on each other. Days 1 to 3 and then 5 and 6 are paid, so paying day 4 late
        // gives door 4 and joins both runs. Day 7 is then the seventh in a row and opens door 7,
        // where the row stays until days are missed again.
        const char* why;
    } visits[]{{1, 1, "the first"},
               {1, 0, "the same day"},
               {2, 2, "the next"},
               {3, 3, "the next"},
               {5, 1, "a day was missed"},
               {6, 2, "the next"},
               {4, 4, "the clock was late, and a missed day isn't lost"},
               {6, 0, "it is right again"},
               {7, 7, "four to six belong together now"},
               {8, 7, "the last door opens again and again"},
               {9, 7, "and again"},
               {12, 1, "the clock is ahead"},
               {9, 0, "it is right again"},
               {10, 7, "and nothing was lost by it"},
               {-years, 1, "the clock began anew"},
               {10, 0, "it is right again"}};
    for (const auto& [day, door, why] : visits) {
        SetDay(day);
        EXPECT_EQ(Collect(), door) << "on day " << day << ": " << why;
    }
}

// Three gifts on two evenings in Honolulu and a morning in Tokyo, where it was the third of June meanwhile.
TEST_F(RewardsCalendarTest, ADateThatWasFlownOverEndsNoRow) {
    const struct {
        // At offset -10, 06:00 on day 2 is 20:00 on day 1 in local time. The third visit is at
        // 10:00 on day 4 by the clock at offset 9, so local day 3 never came, yet the row goes on
        // to door 3. Day 6 is really missed, so day 7 starts at door 1.
        int offset, day, hour, door;  // by the clock in UTC
    } visits[]{{-10, 2, 6, 1}, {-10, 3, 6, 2}, {9, 4, 1, 3}, {9, 5, 1, 4}, {9, 7, 1, 1}};
    for (const auto& [offset, day, hour, door] : visits) {
        Engine::Clock::Current().SetZoneOffset(std::chrono::hours(offset));
        SetDay(day, hour);
        EXPECT_EQ(Collect(), door) << "on day " << day;
    }
}

TEST_F(RewardsCalendarTest, AnotherBeginsAfterAMonthButNotTwiceOnOneDay) {
    player().matchLevel.Set(59);
    // Thirty days from this first gift end on day 31 at 18:00, between the visits at 10:00 and
    // 20:00 below.
    SetDay(1, 18);
    Collect();
    EXPECT_EQ(calendar().Today().event, 0);
    player().matchLevel.Set(60);
    SetDay(31, 10);
    EXPECT_EQ(Collect(), 1);
    EXPECT_EQ(calendar().Today().collected, 2);
    SetDay(31, 20);
    EXPECT_EQ(Collect(), 0) << "the old one is over, but the day was paid";
    SetDay(32);
    EXPECT_EQ(Collect(), 1) << "the doors are shut again";
    const RewardsCalendar::Page now = calendar().Today();
    EXPECT_EQ(now.collected, 1);
    EXPECT_GE(now.event, 1);
    EXPECT_EQ(now.startedAtLevel, 60);

    // One that began while the clock was years ahead.
    SetDay(4000);
    Collect();
    SetDay(33);
    EXPECT_EQ(calendar().Today().collected, 0);
    // The calendar begun on day 4000 must not hold the player until then: back on day 33 a fresh
    // one is shown, ending within thirty days.
    EXPECT_LE(calendar().Today().endsAt, Engine::Clock::Current().UtcNow() + std::chrono::days(30));
}

TEST_F(RewardsCalendarTest, TheChestIsThePlayersBeforeItIsShown) {
    for (int day = 1; day <= 6; ++day) {
        SetDay(day);
        EXPECT_FALSE(calendar().Collect(calendar().Today()));
    }
    // Clears the deltas booked on the first six days, so that coinDelta below holds the seventh
    // day alone.
    GlobalManager::Instance().rewardsManager.CollectDeltas();
    const int coins = player().coins.Get();
    SetDay(7);
    const RewardsCalendar::Page page = calendar().Today();
    const auto chest = calendar().Collect(page);
    ASSERT_TRUE(chest);
    EXPECT_EQ(chest->type(), protos::CHEST_SMALL);
    const int booked = player().coinDelta.Get();
    EXPECT_EQ(booked, 2500 + 4000);
    // A second finger on the button.
    EXPECT_FALSE(calendar().Collect(page));
    EXPECT_EQ(player().coinDelta.Get(), booked);

    // The game ended before anything was seen.
    runtime.world.LoadScene("BusinessScene");
    runtime.RunFor(5);
    // Loading the scene without showing the chest must still pay the booked 6500 coins, and
    // exactly once.
    EXPECT_EQ(player().coins.Get(), coins + booked);
}

TEST_F(RewardsCalendarTest, TheStarTrailAddsToCoinsAndTicketsEachTimeTheSame) {
    const Rules::DayInfo day{{{"Tickets", 100}, {"Coins", 1000}, {"Dart", 2}}};
    const auto amounts = [&] {
        std::vector<int> all;
        for (const Gain& gift : RewardsCalendar::GiftsOf(day)) all.push_back(gift.amount);
        return all;
    };
    EXPECT_EQ(amounts(), (std::vector{100, 1000, 2}));
    player().maxStars.Set(40);
    // At 40 stars tickets gain 130 and coins 600, while the Dart stays at 2. The second round
    // shows that the extras aren't added on top of the first.
    for (int i = 0; i < 2; ++i) EXPECT_EQ(amounts(), (std::vector{230, 1600, 2}));
}

}  // namespace
}  // namespace Game
