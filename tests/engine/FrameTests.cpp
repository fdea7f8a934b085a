/*
 * Checks how frames, pictures and time relate. A Runtime with a hand-driven clock shows that
 * several frames can pass for one picture, a clock on the machine's time shows that skipped time
 * counts everywhere, and the window's shortest frame is held against the wanted rate.
 */
#include <gtest/gtest.h>

#include "engine/app/Window.h"
#include "engine/frame/QuickFrames.h"
#include "engine/frame/Runtime.h"

namespace Engine {
namespace {

TEST(FrameTest, ManyFramesCanPassForOnePicture) {
    Runtime runtime{{Clock::Source::Hand, {}}};
    int pictures = 0, waits = 0;
    runtime.frame.Add(Phase::draw, "a picture", [&] { ++pictures; });
    runtime.frame.AddBefore("clock", {"a display", [&] { ++waits; }, {}});
    {
        // While this lives, one RunFrame passes ten frames, so two calls give 20 frames but two
        // pictures and two waits. Its end brings back single frames, hence 21 and 3 below.
        const QuickFrames quick(10);
        runtime.RunFrame();
        runtime.RunFrame();
        EXPECT_EQ(runtime.clock.Frame(), 20);
        EXPECT_EQ(runtime.clock.Scaled(), 20 * Clock::frameAt60Hz);
    }
    runtime.RunFrame();
    EXPECT_EQ(runtime.clock.Frame(), 21);
    EXPECT_EQ(pictures, 3);
    EXPECT_EQ(waits, 3);
}

TEST(FrameTest, TheMachinesClockCanSkipToTheNextFrame) {
    Clock clock(Clock::Source::Machine);
    clock.BeginFrame();
    const nanoseconds begun = clock.Stopwatch();
    for (int i = 0; i < 100; ++i) {
        clock.SkipToNextFrame();
        clock.BeginFrame();
        EXPECT_GE(clock.UnscaledStep(), Clock::frameAt60Hz);
    }
    // A hundred skips pass here, and the bound of 99 leaves one frame of slack.
    EXPECT_GE(clock.Stopwatch() - begun, 99 * Clock::frameAt60Hz) << "all hands go on";
}

TEST(FrameTest, AWindowShowsAsManyFramesAsTheGameAsksFor) {
    Runtime runtime{{Clock::Source::Hand, {}}};
    for (const int rate : {30, 60, 120}) {
        runtime.screen.targetFrameRate = rate;
        // The shortest frame is turned into the highest rate it allows. For 60 that must lie
        // between 60 and 66.
        const double most = 1 / std::chrono::duration<double>(Window::ShortestFrame()).count();
        // A display waits for its own next picture.
        EXPECT_GT(most, rate);
        EXPECT_LT(most, 1.1 * rate);
    }
}

}  // namespace
}  // namespace Engine
