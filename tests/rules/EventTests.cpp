/*
 * Checks what players meet over time: which event is on, how contest bots score, which event
 * tables load and which referral gifts are due. EventCalendar and LiveEvents take no folder as an
 * argument, so their tests build a Content first, in the same scope. The fault test counts entries
 * in the one shared Journal and therefore resets it before anything can be told. Bots and
 * referrals work from values written in the tests.
 */
#include <gtest/gtest.h>

#include <set>

#include "engine/core/Journal.h"
#include "engine/storage/Content.h"
#include "protocol/reward.pb.h"
#include "rules/events/ContestBots.h"
#include "rules/events/EventInfo.h"
#include "rules/events/Referrals.h"
#include "tests/support/TestFolder.h"

namespace Rules {
namespace {

using std::chrono::days;

TEST(EventCalendarTest, OneShortEventIsAlwaysOnAndNeverTwo) {
    const Engine::Content content({LOOPRIDE_SOURCE "/content"});
    const EventCalendar calendar;
    const Engine::DateTime begin = Engine::DateTime::FromDate(2026, 11, 30, std::chrono::hours(13));
    // The three events share this number, so it may not fall when the turn passes from one event
    // to another. It may stay equal while one run goes on.
    int last = 0;
    for (int day = 0; day < 60; ++day) {
        const Engine::DateTime now = begin + days(day);
        int on = 0;
        for (const char* event : {"meter-fill", "drop-zone", "treasure-hunt"}) {
            // NowOrNext gives the run that is on or else the next to come, so its end lies after
            // now in both cases. IsAt below tells the two apart.
            const EventRun run = calendar.NowOrNext(event, now);
            EXPECT_GT(run.endsAt, now) << event;
            // Whoever remembers only its number finds it again.
            EXPECT_EQ(calendar.Run(event, run.number).beginsAt, run.beginsAt) << event;
            if (!run.IsAt(now)) continue;
            ++on;
            EXPECT_GE(run.number, last) << event;
            last = run.number;
        }
        EXPECT_EQ(on, 1) << "day " << day;
        EXPECT_TRUE(calendar.NowOrNext("league", now).IsAt(now)) << "it follows itself";
    }
    EXPECT_FALSE(calendar.NowOrNext("nonsense", begin).IsAt(begin));
    // Short events keep to their days of the week.
    const auto thursday = Engine::DateTime::FromDate(2026, 12, 24);
    // Asked at the very instant a run starts, NowOrNext gives that run and not a later one.
    EXPECT_EQ(calendar.NowOrNext("drop-zone", thursday).beginsAt, thursday);
}

TEST(ContestBotsTest, TheyPlayOnceADayAndNeverLosePoints) {
    const Engine::DateTime begin = Engine::DateTime::FromDate(2026, 11, 30);
    const EventRun week{.number = 75, .beginsAt = begin, .endsAt = begin + days(7)};
    const ContestBots bots("league-75-3-2", 14, 2000, week);
    std::set<std::size_t> people;
    for (int seat = 0; seat < 14; ++seat) {
        people.insert(bots.Person(seat, 40));
        int before = 0, rises = 0;
        // The last step, hour 168, is week.endsAt itself, so before is left holding the final
        // score.
        for (int hour = 0; hour <= 7 * 24; ++hour) {
            const int score = bots.Score(seat, begin + std::chrono::hours(hour));
            EXPECT_GE(score, before) << seat;
            EXPECT_EQ(score % 5, 0);
            rises += score > before ? 1 : 0;
            before = score;
        }
        EXPECT_LE(rises, 7 * 4) << "they have other things to do";
        // Scores follow from the constructor's arguments and the time: a second object made alike
        // arrives at the same final score without knowing the first.
        EXPECT_EQ(ContestBots("league-75-3-2", 14, 2000, week).Score(seat, week.endsAt), before);
    }
    EXPECT_EQ(people.size(), 14u);
    EXPECT_NEAR(bots.Score(13, week.endsAt), 2000, 200);
    EXPECT_NEAR(bots.Score(0, week.endsAt), 300, 35);
}

struct Prize {
    static auto Fields() { return Engine::Members<&Prize::coins>(); }
    // Refuses less than 1 coin, which makes bad.json with its 0 the faulty table and lets
    // good.json with 5 load.
    void Check() const { ExpectAtLeast(1, coins, "coins"); }
    int coins = 0;
};
struct OtherPrize : Prize {};

TEST(LiveEventsTest, AFaultSwitchesOffOneEventAndIsToldOnce) {
    const TestFolder folder;
    // The slot "goood" has no table, and that is the one entry the journal gets when LiveEvents is
    // built. "bad" stands in no slot, so its fault is told when somebody looks it up.
    folder.Write("tables/events/calendar.json",
                 R"({"epoch": "2024-01-01T00:00:00Z", "always": [], "in_turn": {"days": 2, "slots": [
                        {"event": "good", "content": 0, "day": 0, "days": 1},
                        {"event": "goood", "content": 0, "day": 1, "days": 1}]}})");
    folder.Write("tables/events/good.json", R"({"coins": 5})");
    folder.Write("tables/events/bad.json", R"({"coins": 0})");
    const Engine::Content content({folder.path});
    Engine::Journal::Instance().Reset();
    Engine::Journal::Instance().SetEcho(false);
    const LiveEvents events;
    EXPECT_EQ(Engine::Journal::Instance().TakeNew().size(), 1u) << "one stands in the calendar alone";
    EXPECT_EQ(events.Find<OtherPrize>("bad"), nullptr);
    // TakeNew has emptied the journal before these two lookups, so the count after them covers
    // both: one entry for the fault and none for the repeat.
    EXPECT_EQ(events.Find<OtherPrize>("bad"), nullptr);
    EXPECT_EQ(Engine::Journal::Instance().TakeNew().size(), 1u);
    ASSERT_NE(events.Find<Prize>("good"), nullptr);
    EXPECT_EQ(events.Find<Prize>("good")->coins, 5);
}

TEST(ReferralsTest, EachGiftIsDueOnceInEachRoundOfFriends) {
    const auto referrals = Engine::ReadAs<Referrals>(Engine::ParseJson(
        R"({"milestones": [{"requiredCriteria": 1}, {"requiredCriteria": 3}, {"requiredCriteria": 5}]})"));
    // claimed is the number of friends at which the last gift was taken. A round takes 5 friends,
    // so gifts fall due at 1, 3, 5, then 6, 8, 10, then 11. With 10 friends and 3 claimed, those
    // at 5, 6, 8 and 10 are open: the first and second gift once, the third twice, and index 2 is
    // next.
    const struct {
        int eligible, claimed, next;
        std::vector<int> waiting;
    } cases[]{
        {0, 0, -1, {0, 0, 0}}, {1, 0, 0, {1, 0, 0}},  {4, 1, 1, {0, 1, 0}},  {4, 3, -1, {0, 0, 0}},
        {5, 3, 2, {0, 0, 1}},  {7, 5, 0, {1, 0, 0}},  {7, 6, -1, {0, 0, 0}}, {10, 3, 2, {1, 1, 2}},
        {11, 0, 0, {3, 2, 2}}, {10, 5, 0, {1, 1, 1}},
    };
    for (const auto& [eligible, claimed, next, waiting] : cases) {
        EXPECT_EQ(referrals.NextUnclaimed(eligible, claimed), next) << eligible << ' ' << claimed;
        for (int i = 0; i < 3; ++i)
            EXPECT_EQ(referrals.TimesUnclaimed(i, eligible, claimed), waiting[i])
                << eligible << ' ' << claimed << ' ' << i;
    }
    // Without milestones a round has no length, and the answer is -1, as when nothing is due.
    EXPECT_EQ(Referrals().NextUnclaimed(5, 0), -1);
}

TEST(ReferralsTest, AGiftMayBeAChestOrStandAlone) {
    const auto referrals = Engine::ReadAs<Referrals>(Engine::ParseJson(R"({
        "milestones": [{"requiredCriteria": 1, "reward": {"type": "Chest", "quantity": 1, "chestId": 9}}],
        "chests": [{"chestId": 9, "type": "Small", "content": [
            {"type": "Coins", "quantity": 400}, {"type": "Tickets", "quantity": 70}, {"type": "Darts", "quantity": 3}
        ]}]})"));
    const protos::PlayerAwards prize = referrals.PrizeOf(0, false);
    ASSERT_EQ(prize.awards_size(), 1);
    // A reference is enough because prize outlives it; last below is a copy, since the message it
    // comes from is a temporary.
    const protos::ChestData& chest = prize.awards(0).chest_data();
    EXPECT_EQ(chest.type(), protos::CHEST_SMALL);
    ASSERT_EQ(chest.content_size(), 3);
    EXPECT_EQ(chest.content(0).type(), protos::AWARD_COINS);
    EXPECT_EQ(chest.content(2).quantity(), 3);

    // Who has no use for coins any more finds tickets in their place, and all of them together.
    const protos::ChestData last = referrals.PrizeOf(0, true).awards(0).chest_data();
    // The 400 coins become 20 tickets and join the 70 in one entry, 90 together. The darts stay as
    // the second entry.
    ASSERT_EQ(last.content_size(), 2);
    EXPECT_EQ(last.content(0).type(), protos::AWARD_TICKETS);
    EXPECT_EQ(last.content(0).quantity(), 90);
}

}  // namespace
}  // namespace Rules
