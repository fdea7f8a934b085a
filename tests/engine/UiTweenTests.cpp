/*
 * Checks the tweens that move, turn and recolor interface elements, alone or as clips of a
 * timeline, and the components that count a label up or down and leaf through a sheet. Elements
 * are made from data, played, and compared after the clock has been run by hand to a known moment.
 * Their events are calls written in the data, which reach a small component that adds a word to
 * one shared list. Tests take the words from that list, so a check sees what was told since the
 * last one.
 */
#include "engine/animation/Timeline.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/tween/UITween_ActionPlayer.h"
#include "engine/ui/tween/UITween_Add_Currency.h"
#include "engine/ui/tween/UITween_Config.h"
#include "engine/ui/tween/UITween_FlipBook.h"
#include "tests/engine/UiTest.h"

namespace Dired::VFX::UITWeen {
namespace {

using Engine::Color;
using Engine::Image;
using Engine::SceneObject;
using Engine::Vec2;
using Lines = std::vector<std::string>;

// Shared by the whole file, because the component that writes to it is made from data and has no
// way to the fixture.
Lines told;

struct Teller : Engine::Component {
    // Makes Say known by name, so that an event such as ":Say=start" can call it with the text
    // after the equals sign.
    static auto Operations() { return Members<&Teller::Say>(); }
    void Say(const std::string& what) { told.push_back(what); }
};

class UiTweenTest : public Engine::UiTest {
protected:
    // The list outlives a test and has to be emptied for the next. The type must be known before
    // data that names it is read; the canvas, which is made before this body runs, doesn't use it.
    UiTweenTest() {
        told.clear();
        runtime.componentTypes.Add<Teller>();
    }

    // An element with one action of these members that tells of all its events.
    SceneObject& Element(const std::string& members) {
        return Make(R"({ "UiRect": { "at": [100, 50], "size": [80, 60] }, "Teller": {},
            "Image": { "color": "#804020" }, "CanvasGroup": { "alpha": 0.5 },
            "UITween_ActionPlayer": { "actions": [ { "name": "shake", "onStart": ":Say=start",
                "onDelay": ":Say=delay", "onStop": ":Say=stop", "onClipFinish": ":Say=finish", )" +
                        members + R"( } ] } })",
                    &canvas);
    }
    static Lines Told() { return std::exchange(told, {}); }
    static Vec2 Place(const SceneObject& object) { return Engine::UiRect::Of(object)->AnchoredPosition(); }
    void Expect(Vec2 place, Vec2 expected, const char* what = "") {
        EXPECT_NEAR(place.x, expected.x, 0.01) << what;
        EXPECT_NEAR(place.y, expected.y, 0.01) << what;
    }

    SceneObject& canvas = Make(R"({ "Canvas": {} })");
};

// The curve rises evenly from 0 to 1 and, with no curve for y, drives that direction too. The
// element goes from y 50 to 110 and is at 80 halfway.
const std::string moveUp = R"("effect": { "move": { "offset": [0, 60], "x": [[0, 0], [1, 1]] } })";

TEST_F(UiTweenTest, AnActionWaitsRunsAndTells) {
    SceneObject& element = Element(R"("delay": 0.1, "duration": 0.2, )" + moveUp);
    auto& player = *element.Get<UITween_ActionPlayer>();
    // An unknown name is passed over in silence, while an unknown number throws, as the end of
    // this test shows.
    player.PlayActionByName("nobody");
    EXPECT_EQ(Told(), Lines{});
    // The start is told at once, before the delay has passed.
    player.PlayActionByName("shake");
    EXPECT_EQ(Told(), Lines{"start"});
    // The delay has to be exceeded, and its last frame doesn't move yet.
    runtime.RunFor(0.1);
    EXPECT_EQ(Told(), Lines{});
    runtime.RunFrame();
    EXPECT_EQ(Told(), Lines{"delay"});
    Expect(Place(element), {100, 50});
    runtime.RunFor(0.1);
    Expect(Place(element), {100, 80});
    runtime.RunFor(0.15);
    EXPECT_EQ(Told(), Lines{"finish"});
    EXPECT_GE(Place(element).y, 109.9f);
    // The action is over but not yet stopped, so the stop is still told.
    player.StopActions();
    EXPECT_EQ(Told(), Lines{"stop"});
    EXPECT_THROW(player.PlayActionByID(1), std::out_of_range);
}

TEST_F(UiTweenTest, AnActionMayLoopResetAndRunBackwards) {
    SceneObject& looping = Element(R"("duration": 0.1, "loop": true, )" + moveUp);
    looping.Get<UITween_ActionPlayer>()->PlayActions();
    // Without a delay both are told within the call, the delay first.
    EXPECT_EQ(Told(), (Lines{"delay", "start"}));
    // Three rounds of 0.1 are complete after 0.35 seconds, and each of them tells that it has
    // finished.
    runtime.RunFor(0.35);
    EXPECT_EQ(Told(), (Lines{"finish", "finish", "finish"}));
    looping.Destroy();

    SceneObject& resetting = Element(R"("duration": 0.1, "reset": true, "revert": true, )" + moveUp);
    resetting.Get<UITween_ActionPlayer>()->PlayActions();
    // Run backwards, the action begins at its far end, 50 + 60 = 110. Reset brings it back to this
    // first frame when it has finished, not to the place where the element rested.
    Expect(Place(resetting), {100, 110}, "the first frame is shown at once");
    runtime.RunFor(0.05);
    Expect(Place(resetting), {100, 80});
    runtime.RunFor(0.1);
    Expect(Place(resetting), {100, 110}, "and again in the end");
    Told();
    resetting.Get<UITween_ActionPlayer>()->StopActionByID(0);
    EXPECT_EQ(Told(), (Lines{"delay", "stop"}));
}

TEST_F(UiTweenTest, AnActionWaitsForItsElementToBeShown) {
    canvas.SetActive(false);
    SceneObject& element = Element(R"("duration": 0.2, "revert": true, )" + moveUp);
    element.Get<UITween_ActionPlayer>()->PlayActions();
    // This second is five times the action's duration, but none of it counts while the canvas is
    // hidden. Once shown, the action is still at its beginning.
    runtime.RunFor(1);
    canvas.SetActive(true);
    Expect(Place(element), {100, 110});
    runtime.RunFor(0.1);
    Expect(Place(element), {100, 80});
}

TEST_F(UiTweenTest, EachChannelMovesTheElementFromItsRest) {
    struct Case {
        const char* effect;
        std::function<void(const SceneObject&)> check;
    };
    const auto color = [](const SceneObject& object) { return object.Get<Image>()->GetColor(); };
    const Color rest{128 / 255.0f, 64 / 255.0f, 32 / 255.0f};
    // Each case is looked at after half of a duration of 1, so a curve from 0 to 1 stands at 0.5
    // and a plain number holds throughout.
    const Case cases[] = {
        {R"("scale": { "multiplier": 2, "x": 0.5, "y": 1.5 })",
         [](const auto& object) { EXPECT_EQ(object.LocalScale(), Vec3(1, 3, 1)); }},
        {R"("move": { "offset": [10, 20], "x": 1, "y": 0.5 })",
         [&](const auto& object) {
             Expect(Place(object), {110, 60});
         }},
        // The curves of y and z are exchanged.
        {R"("rotate": { "angles": [0, 0, 40], "x": 0, "y": 0.5, "z": 1 })",
         [](const auto& object) { EXPECT_NEAR(object.LocalEulerAngles().z, 20, 0.01); }},
        {R"("moveTowards": { "x": 0.5, "offsetX": 0.1 })",
         [&](const auto& object) {
             Expect(Place(object), {60, 25});
         }},
        {R"("canvasAlpha": [[0, 0], [1, 1]])",
         [](const auto& object) {
             EXPECT_NEAR(object.template Get<Engine::CanvasGroup>()->GetGroupAlpha(), 0.5f, 1e-3);
         }},
        {R"("recolor": { "gradient": "#FFFFFF", "blend": "Mix" })",
         [&](const auto& object) { EXPECT_NEAR(color(object).r, (rest.r + 1) / 2, 1e-3); }},
        {R"("recolor": { "gradient": "#00FF0080", "blend": "AlphaOnly" })",
         [&](const auto& object) { EXPECT_EQ(color(object), rest.WithAlpha(128 / 255.0f)); }},
        {R"("recolor": { "gradient": "#000000", "blend": "Add" })",
         [&](const auto& object) { EXPECT_EQ(color(object), rest.WithAlpha(2)); }},
        // From outside the right edge: 540 + 80 from the middle, half the way back to 100.
        {R"("swipe": { "from": "Right", "curve": 0.5 })",
         [&](const auto& object) {
             Expect(Place(object), {360, 50});
         }},
    };
    canvas.AddChild("Middle").Add<Engine::UiRect>();
    for (const auto& [effect, check] : cases) {
        SCOPED_TRACE(effect);
        SceneObject& element = Element(R"("duration": 1, "effect": { )" + std::string(effect) + " }");
        auto& player = *element.Get<UITween_ActionPlayer>();
        player.actions[0].targetTransform = *canvas.Find("Middle");
        player.PlayActions();
        runtime.RunFor(0.5);
        check(element);
        element.Destroy();
    }
}

TEST_F(UiTweenTest, RandomChoicesLastForOnePlayAndLeaveTheGamesOwnAlone) {
    SceneObject& element = Element(
        R"("duration": 1, "loop": true, "effect": { "move": { "offset": [100, 0], "x": { "between": [0, 1] } } })");
    auto& player = *element.Get<UITween_ActionPlayer>();
    runtime.randoms.Seed(1);
    // Drawn from a copy, so that the game's own generator stays where it is. The comparison
    // further down then shows that playing has taken nothing from it.
    const std::uint32_t next = Engine::Random(runtime.randoms.play).Next();
    player.PlayActions();
    EXPECT_EQ(player.actions[0].Seed(), runtime.clock.Frame() * 15);
    runtime.RunFrame();
    const float chosen = Place(element).x;
    runtime.RunFor(0.5);
    EXPECT_EQ(Place(element).x, chosen);
    // Playing again in a later frame gives another seed, and with it another choice.
    player.PlayActions();
    runtime.RunFrame();
    EXPECT_NE(Place(element).x, chosen);
    EXPECT_EQ(runtime.randoms.play.Next(), next);
    player.actions[0].NewSeed(3);
    EXPECT_EQ(player.actions[0].Seed(), runtime.clock.Frame() * 3);
}

TEST_F(UiTweenTest, ATimelineBringsClipsToAnElementThatRestsBetweenThem) {
    folder.Write("tweens/Up.json", R"({ "move": { "offset": [0, 100], "x": [[0, 0], [1, 1]] } })");
    folder.Write("timelines/Reward.json",
                 R"({ "length": 4, "UITween_ActionTrack": { "element": "Coin", "clips": [
        { "start": 0.5, "length": 1, "action": { "effect": "Up" } },
        { "start": 2, "length": 1.5, "action": { "effect": "Up", "loop": true, "duration": 3 } },
        { "start": 3.6, "length": 0.2, "deactiveClip": true } ] } })");
    SceneObject& top = Make(R"({ "UiRect": {}, "Timeline": { "timeline": "Reward" }, "children": [
        { "name": "Coin", "UiRect": { "at": [0, 10], "size": 50 }, "UITween_ActionClipObject": {} } ] })",
                            &canvas);
    auto& timeline = *top.Get<Engine::Timeline>();
    const SceneObject& coin = *top.Find("Coin");
    timeline.Play();
    // Time, height and whether the coin is shown. It stays hidden after the clip from 3.6 to 3.8
    // has ended, and the last entry goes back to 0.75, where it must be visible again and a
    // quarter of the way up.
    const std::tuple<float, float, bool> moments[] = {{0.2f, 10, true},  {1, 60, true},    {1.7f, 10, true},
                                                      {2.75f, 60, true}, {3, 10, true},    {3.7f, 10, false},
                                                      {3.9f, 10, false}, {0.75f, 35, true}};
    for (const auto& [time, height, isShown] : moments) {
        timeline.SetTime(time);
        EXPECT_NEAR(Place(coin).y, height, 0.01) << time;
        EXPECT_EQ(coin.IsActive(), isShown) << time;
    }
    timeline.Stop();
    Expect(Place(coin), {0, 10});
}

TEST_F(UiTweenTest, ALabelCountsAndTheNextCountBeginsWhereItWas) {
    SceneObject& object = Make(R"({ "Label": { "text": " +12 " }, "Teller": {}, "UITween_Add_Currency": {
        "fromCurrent": true, "duration": 0.5, "prefix": "x", "onStopEvent": ":Say=there" } })",
                               &canvas);
    auto& counter = *object.Get<UITween_Add_Currency>();
    const auto text = [&] { return object.Get<Engine::Label>()->Text(); };
    runtime.RunFrame();
    // The count begins at the 12 read from the label, despite the blanks and the plus sign. After
    // 0.1 of 0.5 seconds a fifth is gone: 12 - 2.4 = 9.6.
    counter.PlayTo(0);
    runtime.RunFor(0.1);
    EXPECT_EQ(text(), "x9") << "9.6 without its fraction";
    runtime.RunFor(0.5);
    EXPECT_EQ(text(), "x0");
    EXPECT_EQ(Told(), Lines{"there"});
    counter.from = 0;
    counter.PlayAdd(10);
    // No frame has passed since the first call, so the count still stands at 0. Adding 5 to that
    // gives 5 and not 15.
    counter.PlayAdd(5);
    runtime.RunFor(0.6);
    EXPECT_EQ(text(), "x5");
    EXPECT_EQ(counter.from, 5);
    // Without a duration the goal is shown in the next frame.
    counter.duration = 0;
    counter.PlayTo(-7);
    runtime.RunFrame();
    EXPECT_EQ(text(), "x-7");
}

TEST(UiTweenConfigTest, EffectsCanAskHowLargeTheCutOutIs) {
    UITween_Config::SetNotchOffset(12, 90);
    EXPECT_EQ(UITween_Config::NotchOffsetX, 12);
    EXPECT_EQ(UITween_Config::NotchOffsetY, 90);
    // The values are static and would otherwise remain for the tests that follow.
    UITween_Config::SetNotchOffset(0, 0);
}

TEST_F(UiTweenTest, AFlipBookShowsTheTilesOfItsSheet) {
    SceneObject& object = Make(R"({ "Image": { "sprite": "picture" }, "Teller": {}, "UITween_FlipBook": {
        "tiles": [4, 4], "duration": 1, "onStart": ":Say=start", "onFinish": ":Say=finish", "onLoop": ":Say=loop" } })",
                               &canvas);
    auto& book = *object.Get<UITween_FlipBook>();
    const auto tile = [&] { return object.Get<Image>()->window; };
    // Half of 16 tiles is tile 8, the first in row 2. Rows are counted from the top but the window
    // from the bottom, so its y is 1 - 3 * 0.25 = 0.25.
    book.frameOverTime = 0.5f;
    book.Play();
    EXPECT_EQ(tile(), (Engine::Rect{0, 0.25f, 0.25f, 0.25f}));
    runtime.RunFor(1.1);
    EXPECT_EQ(Told(), (Lines{"start", "finish"}));
    EXPECT_FALSE(book.IsPlaying());

    book.loop = true;
    book.randomRow = false;
    book.startRow = 2;
    // Now only the four tiles of row 2 count, and 0.75 of them is the last column.
    book.mode = UITween_FlipBook::SheetMode::SingleRow;
    book.frameOverTime = 0.75f;
    book.Play();
    EXPECT_EQ(tile(), (Engine::Rect{0.75f, 0.25f, 0.25f, 0.25f}));
    // Two rounds of one second are complete. A looping book tells of each round but not of a
    // finish, and stopping it tells nothing.
    runtime.RunFor(2.5);
    EXPECT_EQ(Told(), (Lines{"start", "loop", "loop"}));
    book.Stop();
    EXPECT_EQ(Told(), Lines{});
}

}  // namespace
}  // namespace Dired::VFX::UITWeen
