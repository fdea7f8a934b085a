/*
 * Counts the frames that waits on an animator take, and checks when they are cancelled instead.
 * The fixture reads a small door controller from JSON, hangs an animator on an object and moves
 * time by hand. A test starts a wait as a Task and then runs frames until the Task is done, so the
 * expected counts follow from the lengths of the states at sixty frames a second. What a wait does
 * depends on the state the animator is in when it starts, so the tests bring it into a known one
 * first.
 */
#include <gtest/gtest.h>

#include "engine/animation/AnimatorAsyncExtensions.h"
#include "engine/data/ReadData.h"
#include "engine/frame/Runtime.h"

namespace Engine {
namespace {

using namespace AnimatorAsyncExtensions;

class AnimatorWaitTest : public testing::Test {
protected:
    AnimatorWaitTest() {
        Journal::Instance().SetEcho(false);
        runtime.animatorControllers.Put(
            "Door", std::make_shared<AnimatorController>(AnimatorController::Read("Door", ParseJson(R"({
            "states": { "Shut": { "length": 0.1 },
                        "Opening": { "clip": "creak", "length": 0.5, "next": "Open" },
                        "Open": { "length": 0.2, "loop": true },
                        "Knocked": { "length": 0.1 } },
            "transitions": [ { "from": "Shut", "to": "Opening", "trigger": "Push" },
                             { "from": "Open", "to": "Knocked", "trigger": "Knock" },
                             { "from": "Shut", "to": "Opening", "when": { "Wind": 3 } } ] })"))));
        animator = object->Add<Animator>();
        animator->SetController("Door");
        // Its first state has ended long before anything begins.
        runtime.RunFor(0.5);
    }

    // How many frames pass until it is over; -1 when it never is.
    int FramesUntilDone(const Task<>& task) {
        // The task is asked before the first frame runs, so 0 means it was over when the call
        // returned. The limit of 120 frames is two seconds, well beyond the longest wait expected
        // here, 43 frames.
        for (int frame = 0; frame < 120; ++frame) {
            if (task.IsDone()) return frame;
            runtime.RunFrame();
        }
        return -1;
    }

    // The runtime has to stand before the object, which is created in its world while the members
    // are being initialized in this order.
    Runtime runtime{{Clock::Source::Hand, {}}};
    Handle<SceneObject> object = runtime.world.Create("Door");
    Handle<Animator> animator;
    Handle<Animator> missing;
};

TEST_F(AnimatorWaitTest, AWaitEndsInTheFirstFrameThatSeesTheAnimationThere) {
    // A state's length in frames, and usually one more for the first look: "Shut" lasts 0.1 s, so
    // 6 + 1 = 7, and "Open" 0.2 s, so 12 + 1 = 13. Nine tenths of "Shut" are 5.4 frames, which
    // also takes the sixth, hence 7 again.
    const std::tuple<const char*, std::function<Task<>()>, int> cases[] = {
        {"what has ended ends at the first look", [&] { return AwaitCurrentAnimation(animator); }, 1},
        {"a new state is not taken for the old one", [&] { return PlayStateAndAwaitEnd(animator, "Shut"); },
         7},
        {"nine tenths are enough", [&] { return PlayStateAndAwaitEnd(animator, "Shut", 0.9f); }, 7},
        {"a loop ends with its first round", [&] { return PlayStateAndAwaitEnd(animator, "Open"); }, 13},
        {"by trigger, until the clip", [&] { return PlayTriggerAwaitClip(animator, "Push", "creak"); }, 2},
        {"by trigger, until a later state",
         [&] { return PlayTriggerAwaitState(animator, "Push", "Base.Open"); }, 32},
        {"by number, then to the clip's end",
         [&] { return SetIntParameterAndAwaitAnimation(animator, "Wind", 3, "creak"); }, 31},
        {"by trigger, then to the state's end",
         [&] { return PlayAndAwaitAnimationByStateName(animator, "Push", "Open"); }, 43},
        {"what the animator lacks never comes",
         [&] { return PlayTriggerAwaitClip(animator, "Push", "squeak"); }, 1},
        {"without an animator, at once", [&] { return AwaitCurrentAnimation(missing); }, 0},
        {"without an animator, in the next frame", [&] { return PlayStateAndAwaitEnd(missing, "Open"); }, 1},
        {"with two things to wait for as well",
         [&] { return PlayAndAwaitAnimationByTrigger(missing, "Push", "creak"); }, 1},
    };
    for (const auto& [what, start, frames] : cases) {
        // One case leaves "Wind" at 3, which would carry the door from "Shut" to "Opening" by
        // itself in the cases after it. The half second then lets "Shut" run out before the next
        // wait starts.
        animator->SetInteger("Wind", 0);
        animator->Play("Shut");
        runtime.RunFor(0.5);
        const Task<> task = start();
        EXPECT_EQ(FramesUntilDone(task), frames) << what;
        EXPECT_FALSE(task.IsCancelled()) << what;
    }
}

TEST_F(AnimatorWaitTest, ATriggerThatNothingTookUpIsSetBack) {
    // "Knock" leads only out of "Open", and the door is shut. If the trigger were still set when
    // "Open" is played below, it would take the door on to "Knocked" and end the wait.
    const Task<> knocked = PlayTriggerAwaitState(animator, "Knock", "Knocked");
    runtime.RunFrame();
    animator->Play("Open");
    runtime.RunFor(0.5);
    EXPECT_FALSE(knocked.IsDone());
    EXPECT_TRUE(animator->IsInState("Open"));
}

TEST_F(AnimatorWaitTest, AWaitIsCancelledByItsCallerOrWhenTheAnimatorGoes) {
    CancellationSource source;
    source.Cancel();
    const Task<> late = PlayStateAndAwaitEnd(animator, "Open", 1, WaitPhase::Time, source.Token());
    EXPECT_TRUE(late.IsCancelled());
    // The token was cancelled before the call, yet the state has been played: cancelling ends the
    // waiting, not the playing.
    EXPECT_TRUE(animator->IsInState("Open"));
    // Without an animator the wait is simply over, even with a cancelled token.
    EXPECT_FALSE(AwaitCurrentAnimation(missing, 1, WaitPhase::Time, source.Token()).IsCancelled());

    // The door is in "Open" by now, where "Push" leads nowhere, so this wait is still pending when
    // its object is destroyed.
    const Task<> orphan = PlayTriggerAwaitClip(animator, "Push", "creak");
    runtime.RunFor(0.1);
    EXPECT_FALSE(orphan.IsDone());
    object->Destroy();
    runtime.RunFor(0.1);
    EXPECT_TRUE(orphan.IsCancelled());
}

}  // namespace
}  // namespace Engine
