/*
 * Checks a player's five daily tasks: which ones a day brings, what moves them, and that rewards
 * are paid once although answers get lost or midnight passes. DailyTasksTest begins days and weeks
 * by command, and the tests read the result through Tasks, which asks the server anew each time.
 * As the types vary, several tests begin day after day until the one they need turns up. ann.said
 * gathers what the game was told, so it is emptied before the step whose news is counted.
 */
#include "protocol/daily_tasks.pb.h"

#include "backend/game/Orders.h"
#include "protocol/Timestamps.h"
#include "protocol/friends.pb.h"
#include "protocol/incentive.pb.h"
#include "protocol/inventory.pb.h"
#include "protocol/primitives.pb.h"
#include "protocol/raid.pb.h"
#include "protocol/routes/DailyTasksHooks.h"
#include "protocol/routes/DailyTasksRoutes.h"
#include "protocol/routes/FriendsRoutes.h"
#include "protocol/routes/IncentiveRoutes.h"
#include "protocol/routes/InventoryRoutes.h"
#include "protocol/routes/RaidRoutes.h"
#include "protocol/routes/StateRoutes.h"
#include "protocol/state.pb.h"
#include "rules/events/DailyTasksInfo.h"
#include "tests/backend/GameServerTest.h"

namespace Backend {
namespace {

struct DailyTasksTest : GameServerTest {
    DailyTasksTest() {
        // On a Monday.
        LetBegin("weekly-chests");
        ann.Start();
        Change("ann", [](GamePlayer& player) { player.matchLevel = 33; });
    }

    // ASSERT_EQ works only in a function that returns nothing. A failure leaves LetBegin, but the
    // test that called it goes on.
    void LetBegin(const std::string& event) { ASSERT_EQ(Obey(server, "event " + event), R"({"ok":true})"); }
    protos::DailyTasks Tasks() { return ann.Ask(DailyTasksRoutes::Get); }
    static protos::SingleInt32 Place(int place) {
        protos::SingleInt32 number;
        number.set_value(place);
        return number;
    }
    // By hand, as a developer can.
    void Finish(int place) {
        // The target is read once, and each request adds 1, so a target of 3 takes 3 requests.
        // This works for blocked tasks too. The news of these steps is dropped at the end, so that
        // a test counts just what follows.
        const int missing = Tasks().today_tasks(place).target_criteria();
        for (int i = 0; i < missing; ++i) ann.Ask(DailyTasksRoutes::IncreaseProgress, Place(place));
        ann.said.clear();
    }

    TestGame ann{server, "ann"};
};

TEST_F(DailyTasksTest, AllCountFromMidnightButOpenOneAfterTheOther) {
    protos::DailyTasks tasks = Tasks();
    ASSERT_EQ(tasks.today_tasks_size(), 5);
    std::set<int> types;
    for (const protos::Task& task : tasks.today_tasks()) EXPECT_TRUE(types.insert(task.type()).second);
    EXPECT_EQ(tasks.today_tasks(0).status(), protos::READY);
    EXPECT_EQ(tasks.today_tasks(1).status(), protos::BLOCKED);

    // Progress on a blocked task is kept although the task can't be claimed yet. Once the first is
    // finished, the second is DONE without another step, and the third opens.
    Finish(1);
    EXPECT_EQ(Tasks().today_tasks(1).status(), protos::BLOCKED);
    EXPECT_NE(ann.ErrorOf(DailyTasksRoutes::Claim, Place(1)), "");
    Finish(0);
    tasks = Tasks();
    EXPECT_EQ(tasks.today_tasks(0).status(), protos::DONE);
    EXPECT_EQ(tasks.today_tasks(1).status(), protos::DONE);
    EXPECT_EQ(tasks.today_tasks(2).status(), protos::READY);

    const int before = Of("ann").coins;
    // Both carry the number 7, so the second is taken for a repetition: it is answered but pays
    // nothing. The claim below has no number, counts as a new one and is refused.
    ann.Ask(DailyTasksRoutes::Claim, Place(0), 7);
    ann.Ask(DailyTasksRoutes::Claim, Place(0), 7);  // its answer was lost
    EXPECT_NE(ann.ErrorOf(DailyTasksRoutes::Claim, Place(0)), "") << "once is enough";
    // The reward is a chest that may hold coins more than once, so they are added up and compared
    // with what a single claim has to bring.
    int coins = 0;
    for (const protos::PlayerAward& award : tasks.today_tasks(0).reward().chest_data().content())
        if (award.type() == protos::AWARD_COINS) coins += static_cast<int>(award.quantity());
    EXPECT_EQ(Of("ann").coins, before + coins);
    EXPECT_EQ(Tasks().weekly_total_points(), Rules::MarksIn(tasks.today_tasks(0).reward()));
}

TEST_F(DailyTasksTest, NoDayHasTwoOfAType) {
    // One day without a pair could be luck, so 60 are drawn. A set keeps each type once, and a
    // pair would leave fewer than 5.
    for (int day = 0; day < 60; ++day) {
        const protos::DailyTasks tasks = Tasks();
        std::set<int> types;
        for (const protos::Task& task : tasks.today_tasks()) types.insert(task.type());
        EXPECT_EQ(types.size(), 5u) << tasks.ShortDebugString();
        LetBegin("daily-tasks");
    }
}

TEST_F(DailyTasksTest, TheFirstWaitsForNoFreeTickets) {
    std::set<int> first;
    for (int day = 0; day < 4; ++day) {
        LetBegin("daily-tasks");
        // Comes after the new day has begun and before Tasks asks for it, as the choice depends on
        // when free tickets are due: in an hour on days 0 and 1, at once on days 2 and 3.
        Change("ann", [&](GamePlayer& player) {
            player.ticketsNextAt = clock.UtcNow() + std::chrono::hours(day < 2 ? 1 : 0);
        });
        const protos::DailyTasks tasks = Tasks();
        ASSERT_EQ(tasks.today_tasks_size(), 5);
        // Read before day 2 is added, so it speaks of days 0 and 1, which both had to begin with
        // levels. The ticket bonus that is expected after the loop must then have come first on
        // day 2 or 3.
        if (day == 2) EXPECT_EQ(first, std::set<int>{protos::TASK_BEAT_MATCH3_LEVELS});
        first.insert(tasks.today_tasks(0).type());
    }
    EXPECT_TRUE(first.contains(protos::TASK_COLLECT_TICKET_BONUS)) << "it can be done at once";

    // The game hands over later that the player has just fetched some without servers.
    while (Tasks().today_tasks(0).type() != protos::TASK_COLLECT_TICKET_BONUS) LetBegin("daily-tasks");
    protos::HourlyBonus fetched;
    *fetched.mutable_collected_at() = Protocol::ToTimestamp(clock.UtcNow());
    // With this the bonus counts as fetched, and the next one is a while off. The first task has
    // to give way to one that can be done now, or it would keep the four behind it shut.
    ann.Ask(IncentiveRoutes::HandOverHourlyBonus, fetched);
    EXPECT_EQ(Tasks().today_tasks(0).type(), protos::TASK_BEAT_MATCH3_LEVELS);
    EXPECT_EQ(Tasks().today_tasks(0).status(), protos::READY);
}

TEST_F(DailyTasksTest, WheneverSomebodyBeginsAllCanBeDoneUntilMidnight) {
    constexpr std::chrono::minutes hour{60};
    const Rules::ParkPlace allBuilt{Rules().parks.Count(), 0};
    // Each day is tried from five starting times. The remainders of day vary the tickets, shields
    // and shield bin independently of the time, and from day 30 on all parks are built.
    for (int day = 0; day < 60; ++day) {
        // The last time is 24 hours less hour / 30, which is 2 minutes: 23:58.
        for (const Engine::TimeSpan begin :
             {0 * hour, 11 * hour, 17 * hour, 21 * hour, 24 * hour - hour / 30}) {
            SCOPED_TRACE(std::to_string(day) + " from " + std::to_string(begin / hour));
            LetBegin("daily-tasks");
            // The day has just begun, so it ends 24 hours from here. This must be read before
            // Sleep moves the clock.
            const Engine::DateTime midnight = clock.UtcNow() + std::chrono::days(1);
            clock.Sleep(begin);
            Change("ann", [&](GamePlayer& player) {
                // The same player is used throughout, so everything stays built on the later days
                // too.
                if (day == 30) MoveTo(player, allBuilt, Rules().parks);
                // The last ones were fetched a while ago, or just now.
                player.ticketsNextAt = clock.UtcNow() + (day % 3) * 2 * hour;
                // The order matters: the bin's size follows from the shields, and a full bin from
                // its size.
                player.shields = day % 2 == 0 ? Rules().shields.GetMaxShields(player.matchLevel) : 0;
                player.shieldBinSize = Rules().shields.GetBinSize(player.matchLevel, player.shields);
                // It filled the day before, and its answer was lost.
                player.shieldBin = day % 4 == 0 ? player.shieldBinSize : 0;
            });
            // Stays 0 on a day without the ticket bonus, and the loop at the end has nothing to
            // do.
            int missing = 0;
            const protos::DailyTasks tasks = Tasks();
            ASSERT_EQ(tasks.today_tasks_size(), 5);
            for (const protos::Task& task : tasks.today_tasks()) {
                if (task.type() == protos::TASK_COLLECT_TICKET_BONUS) missing = task.target_criteria();
                if (day % 2 == 0) EXPECT_NE(task.type(), protos::TASK_EARN_SHIELDS) << "that bin is large";
                if (day < 30) continue;
                // Once all parks are built, none of these five types may be offered.
                for (const auto gone :
                     {protos::TASK_EARN_SHIELDS, protos::TASK_RAID, protos::TASK_SHUTDOWN_OPPONENTS,
                      protos::TASK_COLLECT_BUILDING_STARS, protos::TASK_COMPLETE_RIVAR_PARKS})
                    EXPECT_NE(task.type(), gone);
            }
            // Carries out what the task demands, waiting for each bonus before fetching it.
            // Somebody who begins at 23:58 with tickets due in 2 hours would wait until 01:58, so
            // offering the task then would fail here, and so would too high a target.
            for (; missing > 0; --missing) {
                if (Of("ann").ticketsNextAt > clock.UtcNow())
                    clock.Sleep(Of("ann").ticketsNextAt - clock.UtcNow());
                ASSERT_LT(clock.UtcNow(), midnight);
                ann.Ask(IncentiveRoutes::CollectHourlyBonus);
            }
        }
    }
}

TEST_F(DailyTasksTest, WhatCanNoMoreBeDoneKeepsNothingShut) {
    const auto has = [this](protos::TaskType type) {
        const protos::DailyTasks tasks = Tasks();
        return std::ranges::count(tasks.today_tasks(), type, &protos::Task::type) > 0;
    };
    const auto letBeginWith = [&](protos::TaskType type, int place) {
        // Begins at least one new day even if today's task fits already, so that the steps after
        // it start from fresh counts.
        do LetBegin("daily-tasks");
        while (Tasks().today_tasks(place).type() != type);
    };
    // Two were to come, but the player comes back in the evening.
    letBeginWith(protos::TASK_COLLECT_TICKET_BONUS, 2);
    EXPECT_EQ(Tasks().today_tasks(2).target_criteria(), 2);
    // The day began with LetBegin, so three hours are left until midnight. The target has to
    // shrink from 2 to what can still be reached: one collection makes it 1 of 1.
    clock.Sleep(std::chrono::hours(21));
    ann.said.clear();
    ann.Ask(IncentiveRoutes::CollectHourlyBonus);
    EXPECT_EQ(ann.said.size(), 1u) << "the game hears of it";
    EXPECT_EQ(Tasks().today_tasks(2).target_criteria(), 1);
    EXPECT_EQ(Tasks().today_tasks(2).current_criteria(), 1);

    // An area that was nearly finished still can be, whatever others do to it.
    constexpr int allStages = 5;
    const auto letStand = [&](Rules::Building first) {
        Change("ann", [&](GamePlayer& player) {
            MoveTo(player, {1, 0}, Rules().parks);
            // All buildings are filled first and building 0 is set afterwards, so it is the one
            // that differs.
            std::ranges::fill(player.buildings, Rules::Building{allStages});
            player.buildings[0] = first;
        });
    };
    // Building 0 stands at 4 of 5 stages, so the area is one stage from complete when the task is
    // drawn.
    letStand({allStages - 1});
    letBeginWith(protos::TASK_COMPLETE_RIVAR_PARKS, 4);
    // Building 0 first has all 5 stages but is hit, then has none left. Neither may take away a
    // task that was already given.
    for (const Rules::Building hit : {Rules::Building{allStages, false}, Rules::Building{0, false}}) {
        letStand(hit);
        EXPECT_TRUE(has(protos::TASK_COMPLETE_RIVAR_PARKS)) << hit.level;
    }

    // Whoever could be invited asks first.
    TestGame ben(server, "ben");
    ben.Start();
    // The task is drawn while ben can still be invited. When ann accepts his wish afterwards, it
    // counts as if she had invited him.
    letBeginWith(protos::TASK_INVITE_FRIENDS, 3);
    protos::InviteFriendRequest wish;
    wish.set_player_id("ann");
    ben.Ask(FriendsRoutes::Invite, wish);
    protos::AcceptFriendRequest consent;
    consent.set_player_id("ben");
    consent.set_accept(true);
    ann.said.clear();
    ann.Ask(FriendsRoutes::Accept, consent);
    EXPECT_EQ(ann.said.size(), 1u) << "the game hears of it";
    EXPECT_EQ(Tasks().today_tasks(3).current_criteria(), 1);

    // With the last stage attacks are over.
    letBeginWith(protos::TASK_SHUTDOWN_OPPONENTS, 3);
    // The player has seen this prize, so whatever task takes the place must bring the same one.
    const protos::PlayerAward prize = Tasks().today_tasks(3).reward();
    Change("ann", [](GamePlayer& player) { MoveTo(player, {Rules().parks.Count(), 0}, Rules().parks); });
    EXPECT_FALSE(has(protos::TASK_SHUTDOWN_OPPONENTS));
    EXPECT_TRUE(Protocol::Equal(Tasks().today_tasks(3).reward(), prize));
}

// By then nobody may be left to invite.
TEST_F(DailyTasksTest, WhoComesByTheirLinkWasInvited) {
    TestGame ben(server, "ben");
    ben.Start();
    const auto invited = [this] { return Tasks().today_tasks(3); };
    while (invited().type() != protos::TASK_INVITE_FRIENDS) LetBegin("daily-tasks");
    EXPECT_EQ(invited().current_criteria(), 0);
    protos::LinkPlayerToInviter link;
    link.set_inviter_id("ann");
    link.set_inviter_code(Of("ann").code);
    ben.Ask(FriendsRoutes::LinkPlayerToInviter, link);
    // With ben linked, ann has nobody left to invite. The task must count him and stay, not be
    // exchanged for another.
    EXPECT_EQ(invited().type(), protos::TASK_INVITE_FRIENDS);
    EXPECT_EQ(invited().current_criteria(), 1);
}

TEST_F(DailyTasksTest, LevelsMoveThemAndTheGameHearsOfItOnce) {
    Tasks();
    protos::Match3FinishRequest end = TestGame::End(protos::MATCH3_WIN);
    // What the level used up is reported in the request that ends it, and the expected counts
    // below are these numbers.
    end.mutable_used_power_ups()->set_rocket(4);
    end.mutable_used_power_ups()->set_bomb(4);
    end.mutable_used_power_ups()->set_color_bomb(1);
    ann.StartLevel();
    ann.said.clear();
    ann.Ask(Match3Routes::Finish, end);
    const auto isNews = [](const TestGame::Said& heard) {
        return heard.what == DailyTasksHooks::DailyTasksProcessingDone.GetMetagameRoute();
    };
    // One request can move several tasks, and the game still gets a single message.
    EXPECT_EQ(std::ranges::count_if(ann.said, isNews), 1);
    const protos::DailyTasks tasks = Tasks();
    // The day may hold any mix of types, blocked ones included, and they all count. Types that
    // this level doesn't touch have to stay at 0.
    for (const protos::Task& task : tasks.today_tasks()) {
        const int expected = task.type() == protos::TASK_BEAT_MATCH3_LEVELS     ? 1
                             : task.type() == protos::TASK_DETONATE_ROCKETS     ? 4
                             : task.type() == protos::TASK_DETONATE_BOMBS       ? 4
                             : task.type() == protos::TASK_DETONATE_COLOR_BOMBS ? 1
                                                                                : 0;
        EXPECT_EQ(task.current_criteria(), expected) << task.ShortDebugString();
    }
}

TEST_F(DailyTasksTest, AGameThatSpeaksJsonHearsOfThemInJson) {
    ann.SpeakJson();
    Tasks();
    ann.Ask(DailyTasksRoutes::IncreaseProgress, Place(0));
    ASSERT_EQ(ann.said.size(), 1u);
    EXPECT_EQ(ann.said[0].what, DailyTasksHooks::DailyTasksProcessingDone.GetMetagameRoute());
    // A message without any field set is written as {} in JSON.
    EXPECT_EQ(ann.said[0].body, "{}");
}

TEST_F(DailyTasksTest, ALevelThatGoesOnPastMidnightCountsForTheNewDay) {
    Finish(0);
    ann.StartLevel();
    LetBegin("daily-tasks");
    ann.said.clear();
    ann.Win();
    EXPECT_EQ(ann.said.size(), 1u) << "the game hears of it";
    // Kept in a variable because levels points into it.
    const protos::DailyTasks tasks = Tasks();
    // The first task of the old day was done but not claimed, so its reward comes by itself.
    EXPECT_EQ(tasks.auto_collected_from_past_day_size(), 1);
    const auto levels =
        std::ranges::find(tasks.today_tasks(), protos::TASK_BEAT_MATCH3_LEVELS, &protos::Task::type);
    ASSERT_NE(levels, tasks.today_tasks().end());
    EXPECT_EQ(levels->current_criteria(), 1);
}

TEST_F(DailyTasksTest, APrizeThatIsClaimedAtMidnightComesWhateverWasDoneJustBefore) {
    Finish(0);
    LetBegin("daily-tasks");
    ann.Ask(IncentiveRoutes::CollectHourlyBonus);
    // Place 0 means the finished task of the day before, although a new day has begun and the
    // player has already done something in it.
    EXPECT_EQ(ann.ErrorOf(DailyTasksRoutes::Claim, Place(0)), "");
    EXPECT_EQ(Tasks().auto_collected_from_past_day_size(), 0) << "it comes once";
}

// The game tells first what it did before its connection broke.
TEST_F(DailyTasksTest, AClaimThatArrivesTheNextDayIsOfTheDayBefore) {
    Finish(0);
    const int marks = Rules::MarksIn(Tasks().today_tasks(0).reward());
    ann.StartLevel();
    ann.Leave();
    LetBegin("daily-tasks");
    TestGame again(server, "ann");
    // The late requests go out under their numbers before Start, as a game sends its queue before
    // it asks where it stands. The claim therefore still finds the old reward, whose marks count
    // once and which isn't collected automatically as well.
    again.Ask(AuthenticationRoutes::Authenticate, again.Credentials());
    again.Ask(Match3Routes::Finish, TestGame::End(protos::MATCH3_WIN), 1);
    again.Ask(DailyTasksRoutes::Claim, Place(0), 2);
    const protos::DailyTasks tasks = again.Start().daily_tasks();
    EXPECT_EQ(tasks.weekly_total_points(), marks);
    EXPECT_EQ(tasks.auto_collected_from_past_day_size(), 0);
}

TEST_F(DailyTasksTest, OnlyWhatIsBuiltNowBringsStars) {
    // Returns nothing if today has no such task. That differs from a count of 0, and the loop
    // below relies on it.
    const auto stars = [this]() -> std::optional<int> {
        const protos::DailyTasks tasks = Tasks();
        const auto task = std::ranges::find(tasks.today_tasks(), protos::TASK_COLLECT_BUILDING_STARS,
                                            [](const protos::Task& one) { return one.type(); });
        return task == tasks.today_tasks().end() ? std::nullopt : std::optional(task->current_criteria());
    };
    while (!stars()) LetBegin("daily-tasks");
    protos::UpgradeSectionRequest stage;
    stage.set_is_handed_over(true);
    ann.Ask(StateRoutes::UpgradeSectionItem, stage);
    EXPECT_EQ(stars(), 0) << "it stood before the servers were there";
    stage.clear_is_handed_over();
    ann.Ask(StateRoutes::UpgradeSectionItem, stage);
    EXPECT_EQ(stars(), 1);
}

// Full bins whose answer was lost come back with the next connection, and pay again.
TEST_F(DailyTasksTest, WhatIsPaidAgainCountsOnce) {
    const auto counts = [this] {
        std::map<int, int> counts;
        const protos::DailyTasks tasks = Tasks();
        for (const protos::Task& task : tasks.today_tasks()) counts[task.type()] = task.current_criteria();
        return counts;
    };
    // Both tasks have to be there on the same day, as a single level is to move them together.
    while (!counts().contains(protos::TASK_EARN_SHIELDS) || !counts().contains(protos::TASK_RAID))
        LetBegin("daily-tasks");
    Change("ann", [](GamePlayer& player) { player.shields = 4; });
    ann.StartLevel();
    // Fills both bins exactly, which moves each task by 1.
    ann.Win({.shields = Of("ann").shieldBinSize, .raid = Of("ann").raidBinSize});
    const std::map<int, int> once = counts();
    EXPECT_EQ(once.at(protos::TASK_EARN_SHIELDS), 1);
    EXPECT_EQ(once.at(protos::TASK_RAID), 1);
    // Reconnects three times. Twice the full bins pay through requests of their own, and once with
    // the end of a lost level. Something is paid out each time, but the counts have to stay at 1.
    for (const bool isInALevel : {false, false, true}) {
        ann.Leave();
        ann.Start();
        if (isInALevel) {
            ann.StartLevel();
            EXPECT_TRUE(
                ann.Ask(Match3Routes::Finish, TestGame::End(protos::MATCH3_LOSE)).has_raid_response());
        } else {
            EXPECT_GT(ann.Ask(RaidRoutes::Raid).reward(), 0);
            EXPECT_GT(ann.Ask(InventoryRoutes::AddShield).bonus_coins(), 0);
        }
        const std::map<int, int> again = counts();
        EXPECT_EQ(again.at(protos::TASK_EARN_SHIELDS), 1);
        EXPECT_EQ(again.at(protos::TASK_RAID), 1);
    }
}

TEST_F(DailyTasksTest, TheWeeksChestsOpenByThemselves) {
    for (int day = 0; day < 2; ++day) {
        // A day's five tasks bring 12 marks, so the sums are 12 and 24. The first chest opens at
        // the first of them without a request of its own, while 24 is not enough for the second.
        for (int place = 0; place < 5; ++place) {
            Finish(place);
            ann.Ask(DailyTasksRoutes::Claim, Place(place));
        }
        const protos::DailyTasks tasks = Tasks();
        EXPECT_EQ(tasks.weekly_total_points(), 12 * (day + 1));
        EXPECT_TRUE(tasks.weekly_milestones(0).claimed());
        EXPECT_FALSE(tasks.weekly_milestones(1).claimed());
        LetBegin("daily-tasks");
    }
    LetBegin("weekly-chests");
    const protos::DailyTasks next = Tasks();
    EXPECT_EQ(next.weekly_total_points(), 0);
    EXPECT_FALSE(next.weekly_milestones(0).claimed());
}

TEST_F(DailyTasksTest, WhatNobodyClaimedComesWithTheNextDay) {
    for (int place = 0; place < 5; ++place) Finish(place);
    const protos::DailyTasks before = Tasks();
    // The last task can be claimed although the four before it are done but unclaimed.
    ann.Ask(DailyTasksRoutes::Claim, Place(4));
    LetBegin("daily-tasks");
    const protos::DailyTasks next = ann.Start().daily_tasks();
    // The marks of all five tasks count, the claimed one as well as those that were collected
    // automatically.
    EXPECT_EQ(next.weekly_total_points(), 12);
    EXPECT_EQ(next.today_tasks(0).current_criteria(), 0);
    // Four tasks, and the chest that they reach. The marks are counted.
    EXPECT_EQ(next.auto_collected_from_past_day_size(), 5);
    for (const protos::PlayerAward& award : next.auto_collected_from_past_day())
        EXPECT_EQ(Rules::MarksIn(award), 0);
    EXPECT_EQ(ann.Start().daily_tasks().auto_collected_from_past_day_size(), 5) << "the answer may be lost";
    // Startup repeats the list as long as the player doesn't go on. A played level shows that the
    // answer was heard, and the list is empty afterwards.
    ann.StartLevel();
    ann.Win();
    EXPECT_EQ(Tasks().auto_collected_from_past_day_size(), 0);
}

}  // namespace
}  // namespace Backend
