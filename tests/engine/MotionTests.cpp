/*
 * Plays UI motions on a hand-driven clock and reads labels, sliders and scales at chosen moments.
 * Objects are built from JSON under a canvas, a motion is started, and frames are run to points
 * before, during and after its end. Several tests start a second motion while the first still
 * runs: the later one must win, callbacks of the replaced one must stay silent, and sizes must
 * come back unchanged.
 */
#include "engine/animation/Pulse.h"
#include "engine/data/ReadData.h"
#include "engine/ui/motion/AwardFlight.h"
#include "engine/ui/motion/FillingBar.h"
#include "engine/ui/motion/Motion.h"
#include "engine/ui/motion/RollingNumber.h"
#include "tests/engine/UiTest.h"

namespace Engine {
namespace {

class MotionTest : public UiTest {
protected:
    // Copies the kit's real templates into the test folder, so that award flights are tested with
    // the content the game uses.
    MotionTest() {
        for (const char* file : {"templates/kit/AwardFlight.json", "templates/kit/Sparkles.json"})
            folder.Write(file, *ReadWholeFile(std::filesystem::path(LOOPRIDE_SOURCE "/content") / file));
    }

    SceneObject& canvas = Make(R"({ "Canvas": {} })");
    static float Size(const SceneObject& object) { return object.LocalScale().x; }
};

TEST_F(MotionTest, ANumberRollsUpAndJumpsDownAndANewRollReplacesTheOld) {
    SceneObject& object = Make(R"({ "Label": {}, "RollingNumber": { "pattern": "x{0:N0}" } })", &canvas);
    RollingNumber& number = *object.Get<RollingNumber>();
    const auto text = [&] { return object.Get<Label>()->Text(); };
    // The roll that gets replaced would add 100 and the last one adds 1, so a final 1 proves that
    // the first callback never ran.
    int arrivals = 0;
    number.ShowAtOnce(1'000'000'000'000);
    EXPECT_EQ(text(), "x1,000,000,000,000");
    // A step of 7 at a trillion would vanish in a float, which holds about seven digits.
    number.Show(1'000'000'000'007, [&] { arrivals += 100; });
    runtime.RunFor(0.3);
    EXPECT_TRUE(number.IsRolling());
    number.Show(1'000'000'002'000, [&] { ++arrivals; });
    std::string before = text();
    for (int frame = 0; frame < 38; ++frame) {
        runtime.RunFrame();
        // Texts can be compared as they are, because the number of digits stays the same during
        // this roll.
        EXPECT_GE(text(), before);
        before = text();
    }
    EXPECT_EQ(text(), "x1,000,000,002,000");
    EXPECT_EQ(arrivals, 1);
    // A smaller number is shown at once, without running a frame.
    number.Show(5);
    EXPECT_EQ(text(), "x5");
}

TEST_F(MotionTest, ANumberWaitsAndRollsAsLongAsItIsTold) {
    SceneObject& object = Make(R"({ "Label": {}, "RollingNumber": { "perSecond": 5000 } })", &canvas);
    RollingNumber& number = *object.Get<RollingNumber>();
    number.ShowAtOnce(100);
    // The roll lasts from 0.5 to 1.5 seconds. It is looked at after 0.4, where the old number
    // still stands, after 1.3 and after 1.6.
    number.Show(1500, {.seconds = 1, .delay = 0.5f});
    runtime.RunFor(0.4);
    EXPECT_EQ(object.Get<Label>()->Text(), "100");
    runtime.RunFor(0.9);
    EXPECT_TRUE(number.IsRolling());
    runtime.RunFor(0.3);
    EXPECT_EQ(object.Get<Label>()->Text(), "1,500");
    // By the amount: two seconds.
    number.Show(11'500, {.seconds = 0});
    // 10,000 more at 5,000 a second: still rolling after 1.9 seconds, done after 2.1.
    runtime.RunFor(1.9);
    EXPECT_TRUE(number.IsRolling());
    runtime.RunFor(0.2);
    EXPECT_EQ(object.Get<Label>()->Text(), "11,500");
}

TEST_F(MotionTest, ABarRunsToItsValueAndTheLatestWins) {
    SceneObject& object = Make(R"({ "Slider": { "maxValue": 100 }, "FillingBar": {} })", &canvas);
    int arrivals = 0;
    object.Get<FillingBar>()->FillTo(100, [&] { arrivals += 100; });
    runtime.RunFor(0.25);
    // Half full after a quarter of a second, so the whole way takes half a second.
    EXPECT_NEAR(object.Get<Slider>()->Value(), 50, 1);
    object.Get<FillingBar>()->FillTo(20, [&] { ++arrivals; });
    runtime.RunFor(1);
    EXPECT_EQ(object.Get<Slider>()->Value(), 20);
    EXPECT_EQ(arrivals, 1);
}

TEST_F(MotionTest, APulseComesBackToTheSizeWhateverElseScalesIt) {
    // The breathing makes the scale 1.5 times as large after half a second and brings it back
    // after a full one.
    runtime.animatorControllers.Put(
        "Breath", std::make_shared<AnimatorController>(AnimatorController::Read("Breath", ParseJson(R"({
            "states": { "Idle": { "length": 1, "loop": true, "tracks": { "": {
                "Scale": [[0, 1], [0.5, 1.5], [1, 1]] } } } } })"))));
    SceneObject& still = Make(R"({ "scale": 2 })");
    SceneObject& breathing = Make(R"({ "scale": 2, "Animator": { "controller": "Breath" } })");
    // The second squash begins 0.1 seconds into the first. It must not take the squashed size for
    // the object's own, or the object would end up at the wrong size.
    for (const double untilNext : {0.1, 0.05}) {
        Motion::Squash(still);
        Motion::Squash(breathing);
        runtime.RunFor(untilNext);
    }
    EXPECT_NEAR(Size(still), 2 * 0.82f, 0.01);
    // One second has passed in all, so the breathing is back at its beginning and shows 2. Half a
    // second later it is at its peak of 2 * 1.5 = 3.
    runtime.RunFor(0.85);
    EXPECT_EQ(Size(still), 2);
    EXPECT_NEAR(Size(breathing), 2, 0.04);
    runtime.RunFor(0.5);
    EXPECT_NEAR(Size(breathing), 3, 0.04);
    still.GetOrAdd<Pulse>().Play(Curve({{0, 0}, {1, 1}}));
    runtime.RunFor(0.1);
    // Switching the object off in the middle of a pulse must restore the size at once, as no
    // further frame will do it.
    still.SetActive(false);
    EXPECT_EQ(Size(still), 2);
}

TEST_F(MotionTest, WhatIsPressedWhileItPulsesComesBackToItsSize) {
    // Idle has no scale track, so nothing corrects the size once Pressed is over. Whatever the
    // pulse left in it would stay.
    runtime.animatorControllers.Put(
        "Button", std::make_shared<AnimatorController>(AnimatorController::Read("Button", ParseJson(R"({
            "states": { "Idle": {}, "Pressed": { "length": 0.14, "next": "Idle", "tracks": { "": {
                "Scale": [[0, 1], [0.05, 0.94], [0.14, 1]] } } } } })"))));
    SceneObject& button = Make(R"({ "scale": 2, "Animator": { "controller": "Button" } })");
    Motion::Squash(button);
    runtime.RunFor(0.1);
    // Pressed starts during the squash, so for a while both change the same scale.
    button.Get<Animator>()->Play("Pressed");
    runtime.RunFor(1);
    EXPECT_EQ(Size(button), 2);
}

TEST_F(MotionTest, AwardsFlyToTheirMeterOneAfterTheOther) {
    SceneObject& meter = Make(R"({ "UiRect": { "anchor": "top", "size": 100 } })", &canvas);
    SceneObject& gone = Make(R"({ "UiRect": { "anchor": "top", "size": 100 } })", &canvas);
    std::vector<int> landed, landedNowhere;
    AwardFlight::Launch("picture", {}, meter, 3, [&](int number) { landed.push_back(number); });
    AwardFlight::Launch("picture", {}, gone, 1, [&](int number) { landedNowhere.push_back(number); });
    // All awards exist from the launch on, even those that fly later.
    EXPECT_EQ(canvas.GetAllInChildren<AwardFlight>().size(), 4u);
    // The target vanishes during the flight, but the landing must still be reported, since callers
    // may wait for it.
    gone.Destroy();
    runtime.RunFor(0.8);
    // The reference is good until the award lands, as awards are removed then.
    const AwardFlight& first = *canvas.GetInChildren<AwardFlight>();
    EXPECT_NE(first.Object().Position().x, 0) << "it bends aside";
    EXPECT_TRUE(landed.empty());
    runtime.RunFor(0.23);
    EXPECT_EQ(landed, std::vector{1});
    // The first landing squashes the meter, which is back at its size after the last.
    EXPECT_LT(Size(meter), 1);
    runtime.RunFor(1);
    EXPECT_EQ(landed, (std::vector{1, 2, 3}));
    EXPECT_EQ(landedNowhere, std::vector{1});
    EXPECT_EQ(Size(meter), 1);
    EXPECT_EQ(canvas.Children().size(), 1u) << "awards and sparkles are gone";
}

}  // namespace
}  // namespace Engine
