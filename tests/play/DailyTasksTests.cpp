/*
 * Checks that each prize of the daily tasks is paid exactly once, whether it is claimed, left
 * until the next day, refused, or its answer is lost. LetBegin starts a new day on the server and
 * waits for the game to have it; Win finishes a level so that tasks get done. Tests call
 * LetSuchADayBegin first and then win until Count says that something can be claimed.
 */
#include "game/events/tasks/DailyTasks.h"
#include "rules/events/DailyTasksInfo.h"
#include "tests/play/Belongings.h"
#include "tests/play/ServedPlay.h"

namespace Game {
namespace {

struct DailyTasksPlayTest : ServedPlay {
    DailyTasksPlayTest() {
        hasEvents = true;
        onlyEvent = FeatureNames::DailyTasks;
    }

    void LetBegin(const std::string& event) {
        Do("server event " + event);
        Do("server hangup");
        // The run is copied when the lambda is made, so the wait is for a different one. IsOn
        // alone could be true of the day before.
        Until([run = Tasks().Run()] { return Tasks().IsOn() && Tasks().Run() != run; }, "the day");
        CollectAll();
    }
    // With enough power-ups for any task that wants some.
    void Win() {
        EnterLevel("press CloseButton");
        const int level = Player().matchLevel.Get();
        Do("win 0 0 0 0 150");
        Until([level] { return Player().matchLevel.Get() > level; }, "the win");
        CollectAll();
    }
    // A day on which levels have to be won.
    void LetSuchADayBegin() {
        // At least one new day begins, even if the present one would do. Further ones follow until
        // the first task is about winning levels, which is what Win can do.
        do {
            LetBegin("daily-tasks");
        } while (Tasks().Told().today_tasks(0).type() != protos::TASK_BEAT_MATCH3_LEVELS);
    }
    static int Marks() { return Tasks().Told().weekly_total_points(); }
    // Each run of the game has its own.
    static DailyTasks& Tasks() { return DailyTasks::Instance(); }
};

TEST_F(DailyTasksPlayTest, EachPrizeComesOnceWhetherItIsClaimedOrNot) {
    Begin(PlayLongAgo);
    GoHome();
    LetBegin("weekly-chests");
    LetSuchADayBegin();
    ASSERT_EQ(Tasks().Told().today_tasks_size(), 5);
    while (Tasks().Count() == 0) Win();

    // The day ends before anything was claimed.
    int marks = Marks();
    int more = 0;
    // Only tasks that are done but not claimed are added up. The next day has to credit just these
    // marks.
    for (const protos::Task& task : Tasks().Told().today_tasks())
        if (task.status() == protos::DONE) more += Rules::MarksIn(task.reward());
    EXPECT_GT(more, 0);
    LetSuchADayBegin();
    EXPECT_EQ(Marks(), marks + more);
    EXPECT_EQ(Tasks().Count(), 0);

    // The answer to a claim gets lost, and the game with it.
    while (Tasks().Count() == 0) Win();
    marks = Marks();
    more = Rules::MarksIn(Tasks().Told().today_tasks(0).reward());
    Do("server drop dailyTasks.claim");
    // Collect hands out the prize at once, without waiting for the server, so a second call for
    // the same task has to come back empty.
    EXPECT_FALSE(Tasks().Collect(0).empty());
    EXPECT_EQ(Marks(), marks + more);
    EXPECT_TRUE(Tasks().Collect(0).empty()) << "the first tap ends it";
    const int coins = Player().coins.Get(), tickets = Player().tickets.Get();
    Do("step 0.5");
    // After a new connection the game and the server settle the claim whose answer was lost.
    // Coins, tickets and marks must not move again by this.
    Do("server hangup");
    Until(HasArrived, "the balances");
    CollectAll();
    EXPECT_EQ(Player().coins.Get(), coins);
    EXPECT_EQ(Player().tickets.Get(), tickets);
    EXPECT_EQ(Marks(), marks + more);
    EXPECT_EQ(Tasks().Told().today_tasks(0).status(), protos::CLAIMED);

    // What the server won't give isn't won, and waits again.
    LetSuchADayBegin();
    while (Tasks().Count() == 0) Win();
    const Belongings before = Belongings::Now();
    marks = Marks();
    Do("server refuse dailyTasks.claim");
    EXPECT_FALSE(Tasks().Collect(0).empty());
    // The refusal takes back what Collect had given: the task can be claimed again, and belongings
    // and marks are as they were before.
    Until([] { return Tasks().Count() > 0 && HasArrived(); }, "the refusal");
    EXPECT_EQ(Belongings::Now(), before);
    EXPECT_EQ(Marks(), marks);
    EXPECT_FALSE(Tasks().Collect(0).empty());
    const Belongings won = Belongings::Now();
    Until(HasArrived, "the balances");
    Do("server hangup");
    Do("step 1");
    Until(HasArrived, "the balances");
    EXPECT_EQ(Belongings::Now(), won);
    EXPECT_GT(Marks(), marks);
}

TEST_F(DailyTasksPlayTest, AGameThatStaysOpenForNightsGetsWhatWasLeftOnce) {
    Begin(PlayLongAgo);
    GoHome();
    LetSuchADayBegin();
    while (Tasks().Count() == 0) Win();
    // Two nights pass in the same game. The first day leaves a prize behind, so something is
    // collected for the player; on the second nothing was done, so the list has to be empty.
    for (const bool isLeft : {true, false}) {
        const std::string yesterday = Tasks().Run();
        Do("server event daily-tasks");
        // The line stays up here, unlike in LetBegin, so the game has to ask for the new day
        // itself.
        Tasks().Ask();
        Until([&] { return Tasks().Run() != yesterday; }, "the next day");
        EXPECT_EQ(!Tasks().Told().auto_collected_from_past_day().empty(), isLeft);
        CollectAll();
    }
}

TEST_F(DailyTasksPlayTest, WhoTapsAPrizeWhenTheDayIsOverGetsItWithTheNextOne) {
    Begin(PlayLongAgo);
    GoHome();
    LetSuchADayBegin();
    while (Tasks().Count() == 0) Win();
    Do("press Tasks");
    Do("step 0.5");
    Until(HasArrived, "the balances");
    const std::string yesterday = Tasks().Run();
    const int waiting = Tasks().Count();
    const auto left = Tasks().EndsAt() - Engine::Clock::Current().UtcNow();
    // The next day takes a while to get here.
    Do("server slow 2");
    Do("server event daily-tasks");
    // Rounded up to whole seconds, so that the day is surely over: 10.2 seconds left become 11,
    // while 10 would stop short of the end.
    Do("away " + std::to_string(std::chrono::ceil<std::chrono::seconds>(left).count()));
    Do("press CollectButton");
    Do("server slow 0");
    // The tap claims nothing, as the number of waiting prizes is unchanged. They come with the
    // next day's list of what was collected.
    EXPECT_EQ(Tasks().Count(), waiting) << "the server would refuse it";
    Until([&] { return Tasks().Run() != yesterday; }, "the next day");
    EXPECT_FALSE(Tasks().Told().auto_collected_from_past_day().empty());
}

}  // namespace
}  // namespace Game
