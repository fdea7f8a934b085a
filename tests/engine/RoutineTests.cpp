/*
 * Drives routines, tasks, completions and timeouts on a hand-driven clock, so that waits can be
 * counted in frames. The coroutines report through callbacks into the fixture's list, which the
 * tests compare with what should have been said by then. Routines are started on a component and
 * end with its object, while tasks stand alone and carry a value, an error or a cancellation. The
 * last tests use the runtime's thread pool.
 */
#include <gtest/gtest.h>

#include <future>

#include "engine/async/Timeout.h"
#include "engine/frame/Runtime.h"

namespace Engine {
namespace {

class RoutineTest : public testing::Test {
protected:
    Runtime runtime{{Clock::Source::Hand, {}}};
    SceneObject& object = runtime.world.Create("Owner");
    std::vector<std::string> told;

    void Say(std::string what) { told.push_back(std::move(what)); }
    std::vector<std::string> Told() { return std::exchange(told, {}); }
};

struct Actor : Component {
    std::function<Routine(Actor&)> script;
    RoutineHandle handle;
};

using Lines = std::vector<std::string>;

// The functions are taken by value because callers pass temporary lambdas: a reference would
// dangle once the coroutine goes on after its wait.
Routine SayAfter(RoutineTest*, std::function<void()> first, std::function<void()> then, float seconds) {
    first();
    co_await Seconds(seconds);
    then();
}

TEST_F(RoutineTest, RunsToItsFirstWaitInsideTheCallAndLastsAsLongWheneverItBegins) {
    auto& actor = object.Add<Actor>();
    for (const int framesBefore : {0, 1, 7}) {
        runtime.RunFor(framesBefore / 60.0);
        const RoutineHandle handle = actor.Start(SayAfter(
            this, [&] { Say("begun"); }, [&] { Say("over"); }, 0.35f));
        EXPECT_EQ(Told(), Lines{"begun"});
        int frames = 0;
        while (handle.IsRunning()) runtime.RunFrame(), ++frames;
        // At 60 frames a second 0.35 seconds are 21 frames, however many frames ran before the
        // start.
        EXPECT_EQ(frames, 21);
        EXPECT_EQ(Told(), Lines{"over"});
    }
}

Routine StopSelf(Actor& actor, std::function<void(std::string)> say) {
    // Waits first, so that Start has returned and actor.handle is set before it is used.
    co_await NextFrame();
    // Stop does not unwind the running code. It takes effect at the following co_await, which does
    // not come back.
    actor.handle.Stop();
    say("goes on to its next wait");
    co_await NextFrame();
    say("never said");
}

TEST_F(RoutineTest, StoppedWhileItRunsItEndsAtItsNextWait) {
    auto& actor = object.Add<Actor>();
    actor.handle = actor.Start(StopSelf(actor, [&](std::string text) { Say(std::move(text)); }));
    runtime.RunFor(0.1);
    EXPECT_EQ(Told(), Lines{"goes on to its next wait"});
    EXPECT_FALSE(actor.handle.IsRunning());
    EXPECT_FALSE(actor.HasRoutines());
}

// A disabled component leaves its routine running, while hiding the object ends it for good:
// showing the object again does not resume it.
TEST_F(RoutineTest, EndsWithItsObjectButNotWithItsDisabledComponent) {
    auto& actor = object.Add<Actor>();
    const auto start = [&] {
        return actor.Start(SayAfter(
            this, [] {}, [&] { Say("over"); }, 0.1f));
    };

    RoutineHandle handle = start();
    actor.SetEnabled(false);
    runtime.RunFor(0.2);
    EXPECT_EQ(Told(), Lines{"over"});

    handle = start();
    object.SetActive(false);
    EXPECT_FALSE(handle.IsRunning());
    object.SetActive(true);
    runtime.RunFor(0.2);
    EXPECT_EQ(Told(), Lines{});

    start();
    object.Destroy();
    runtime.RunFor(0.2);
    EXPECT_EQ(Told(), Lines{});
}

Routine Inner(std::function<void(std::string)> say, bool fails) {
    say("inner begins");
    co_await Frames(2);
    if (fails) throw std::runtime_error("broken");
    say("inner ends");
}

Routine Outer(std::function<void(std::string)> say, bool fails) {
    Routine inner = Inner(say, fails);
    // What Inner throws after its two frames comes out of co_await here, and Outer goes on as
    // usual once it is caught.
    try {
        co_await inner;
    } catch (const std::exception& error) {
        say(error.what());
    }
    say("outer goes on");
}

TEST_F(RoutineTest, AwaitsAnotherRoutineAndHearsOfItsFailure) {
    auto& actor = object.Add<Actor>();
    const auto say = [&](std::string text) { Say(std::move(text)); };
    actor.Start(Outer(say, false));
    runtime.RunFor(0.1);
    EXPECT_EQ(Told(), (Lines{"inner begins", "inner ends", "outer goes on"}));
    actor.Start(Outer(say, true));
    runtime.RunFor(0.1);
    EXPECT_EQ(Told(), (Lines{"inner begins", "broken", "outer goes on"}));
    // Stopped while the inner one waits: both end, and nothing is left behind.
    const RoutineHandle handle = actor.Start(Outer(say, false));
    RoutineHandle(handle).Stop();
    runtime.RunFor(0.1);
    EXPECT_EQ(Told(), Lines{"inner begins"});
    EXPECT_FALSE(actor.HasRoutines());
}

// All three kinds fall due in the third frame: 0.05 seconds at 60 frames a second, three frames,
// and a condition that holds when asked for the third time. That leaves the order of starting to
// decide who speaks first.
Routine Order(std::function<void()> say, int kind) {
    if (kind == 0) co_await Seconds(0.05);
    if (kind == 1) co_await Frames(3);
    if (kind == 2) {
        auto third = Until([frames = 0]() mutable { return ++frames == 3; });
        co_await third;
    }
    say();
}

TEST_F(RoutineTest, ThoseDueTogetherGoOnInTheOrderInWhichTheyBeganToWait) {
    auto& actor = object.Add<Actor>();
    for (const int kind : {2, 0, 1, 0, 2})
        actor.Start(Order([this, kind] { Say(std::to_string(kind)); }, kind));
    runtime.RunFor(0.05);
    EXPECT_EQ(Told(), (Lines{"2", "0", "1", "0", "2"}));
}

Routine Fail() {
    co_await NextFrame();
    throw std::runtime_error("out of sweets");
}

TEST_F(RoutineTest, AFailureIsLoggedWithItsObjectAndTheFrameGoesOn) {
    Journal::Instance().SetEcho(false);
    Journal::Instance().TakeNew();
    object.Add<Actor>().Start(Fail());
    object.Add<Actor>().Start(SayAfter(
        this, [] {}, [&] { Say("still here"); }, 0.01f));
    runtime.RunFor(0.1);
    const auto log = Journal::Instance().TakeNew();
    ASSERT_EQ(log.size(), 1u);
    EXPECT_EQ(log[0].text, "A routine of 'Owner' failed: out of sweets");
    EXPECT_EQ(Told(), Lines{"still here"});
}

Task<int> Count(std::function<void(std::string)> say, Cancellation cancelled) {
    say("begun");
    // Cancelling the token makes this wait throw OperationCancelled, so "over" is skipped and the
    // task ends as cancelled.
    co_await Seconds(0.1, cancelled);
    say("over");
    co_return 5;
}

Task<> Await(Task<int> task, std::function<void(std::string)> say) {
    try {
        const int result = co_await task;
        say("got " + std::to_string(result));
    } catch (const OperationCancelled&) {
        say("cancelled");
    }
}

TEST_F(RoutineTest, ATaskOutlivesObjectsAndEndsOnceWithAValueOrCancelled) {
    const auto say = [&](std::string text) { Say(std::move(text)); };
    CancellationSource source;
    const Task<int> task = Count(say, source.Token());
    Await(task, say);
    object.Destroy();
    runtime.RunFor(0.2);
    EXPECT_EQ(Told(), (Lines{"begun", "over", "got 5"}));
    // The finished task keeps its value, so a second waiter gets 5 at once, without a frame and
    // without running Count again.
    Await(task, say);
    EXPECT_EQ(Told(), Lines{"got 5"});

    Await(Count(say, source.Token()), say);
    source.Cancel();
    runtime.RunFrame();
    EXPECT_EQ(Told(), (Lines{"begun", "cancelled"}));
}

TEST_F(RoutineTest, WhoWaitsForWhatNobodyWillFinishIsCancelled) {
    const auto say = [&](std::string text) { Say(std::move(text)); };
    {
        // Destroyed at the end of the block without a value, which cancels whoever waits on its
        // task.
        const Completion<int> completion;
        Await(completion.Task(), say);
        EXPECT_EQ(Told(), Lines{});
    }
    EXPECT_EQ(Told(), Lines{"cancelled"});
    {
        Runtime game({Clock::Source::Hand, {}});
        Await(game.threads.Run([] { return 1; }), say);
    }
    EXPECT_EQ(Told(), Lines{"cancelled"});
}

TEST_F(RoutineTest, WhatIsLateIsCancelled) {
    const struct {
        int milliseconds;
        bool isDoneInTime, isCancelled;
    } cases[]{{100, true, false}, {100, false, true}, {0, false, true}, {noTimeout, false, false}};
    for (const auto& [milliseconds, isDoneInTime, isCancelled] : cases) {
        const Completion<int> work, other;
        const Task<int> task = WithTimeout(work.Task(), milliseconds);
        // Given the completion itself, the timeout settles it when time is up, so a later TrySet
        // fails. With noTimeout it is still open and takes the 8.
        WithTimeout(other, milliseconds);
        EXPECT_EQ(task.IsDone(), milliseconds == 0);
        if (isDoneInTime) work.TrySet(7);
        runtime.RunFor(0.2);
        EXPECT_EQ(task.IsCancelled(), isCancelled) << milliseconds;
        EXPECT_EQ(other.TrySet(8), milliseconds == noTimeout) << milliseconds;
        if (isDoneInTime) {
            EXPECT_EQ(task.Get(), 7);
        }
    }
    EXPECT_THROW(AfterTimeout(-2, [] {}), std::invalid_argument);
}

TEST_F(RoutineTest, AnErrorThatNobodyAwaitsReachesTheHandler) {
    std::vector<std::string> errors;
    SetUnobservedErrorHandler([&](const Exception& error) { errors.push_back(Describe(error)); });
    // The lambda is gone after this statement while its coroutine still waits, so it must not
    // capture anything.
    []() -> Task<> {
        co_await NextFrame();
        throw std::runtime_error("lost");
    }();
    runtime.RunFor(0.1);
    // The handler refers to the local list, so it has to go before the test ends.
    SetUnobservedErrorHandler({});
    EXPECT_EQ(errors, Lines{"lost"});
}

TEST_F(RoutineTest, WorkOnThePoolComesBackInALaterFrame) {
    const auto here = std::this_thread::get_id();
    Task<bool> task = runtime.threads.Run([here] { return std::this_thread::get_id() != here; });
    // Holds even if the worker is already through, because the result arrives with a frame.
    EXPECT_FALSE(task.IsDone());
    while (!task.IsDone()) runtime.RunFrame();
    EXPECT_TRUE(task.Get());
}

// The deleter runs when the pool drops the finished job, and waits up to two seconds for posted.
// If the pool held up the next Post meanwhile, posted would be set too late and hasPosted would be
// false.
TEST_F(RoutineTest, WhatTakesThePoolLongToClearAwayHoldsUpNobody) {
    std::promise<void> clearing, posted;
    std::promise<bool> hasPosted;
    std::shared_ptr<void> large(nullptr, [&](std::nullptr_t) {
        clearing.set_value();
        constexpr std::chrono::seconds patience(2);
        hasPosted.set_value(posted.get_future().wait_for(patience) == std::future_status::ready);
    });
    // Moved, not copied: a reference kept here would put off the deleter, and the wait below would
    // not end.
    runtime.threads.Post([large = std::move(large)] {});
    clearing.get_future().wait();
    runtime.threads.Post([] {});
    posted.set_value();
    EXPECT_TRUE(hasPosted.get_future().get());
}

}  // namespace
}  // namespace Engine
