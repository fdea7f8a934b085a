/*
 * Checks how taps, swipes and the back key find a button and when its click is delivered. The
 * tests build a screen from data, queue input at places in pixels from the lower left, and run
 * frames by hand, because a queued tap is answered while frames run. One fixture gathers the names
 * of clicked buttons until a test takes them. The other counts the clicks of a single animated
 * button, whose click comes some time after the press.
 */
#include "engine/data/ReadData.h"
#include "engine/ui/AnimatedButton.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/ScrollView.h"
#include "tests/engine/UiTest.h"

namespace Engine {
namespace {

using Lines = std::vector<std::string>;

class UiPointerTest : public UiTest {
protected:
    // Notes the names of all buttons below an object as they are clicked.
    void Listen(SceneObject& root) {
        for (Button* button : root.GetAllInChildren<Button>(true))
            button->onClick.AddListener([this, button] { clicked.push_back(button->Object().Name()); });
    }
    // Hands over the names gathered so far and empties the list, so that a check sees just the
    // clicks since the previous one.
    Lines Clicked() { return std::exchange(clicked, {}); }

    Lines clicked;
};

TEST_F(UiPointerTest, TheTopmostThatTakesHitsGetsTheClick) {
    // Below covers x 340 to 740 and y 760 to 1160. Picture lies over it at the same size, but an
    // image that doesn't ask for hits lets them through.
    SceneObject& screen = Make(R"({ "Canvas": {}, "children": [
        { "name": "Below", "UiRect": { "size": 400 }, "Button": {} },
        { "name": "Picture", "UiRect": { "size": 400 }, "Image": {} },
        { "name": "Small", "UiRect": { "at": [0, 300], "size": 30 }, "Button": {} } ] })");
    // Order 5 puts this canvas in front of the screen. A group that doesn't block raycasts lets a
    // tap fall through to Below, while one that isn't interactable swallows it: at 390 neither
    // Sleeper nor Below is clicked.
    SceneObject& dialog = Make(R"({ "Canvas": { "order": 5 }, "children": [
        { "name": "Dim", "active": false, "UiRect": { "fill": 0 }, "Image": { "takesHits": true } },
        { "name": "Faded", "UiRect": { "at": [150, 0], "size": 100 }, "CanvasGroup": { "blocksRaycasts": false },
          "children": [ { "name": "Ghost", "UiRect": { "fill": 0 }, "Button": {} } ] },
        { "name": "Locked", "UiRect": { "at": [-150, 0], "size": 100 }, "CanvasGroup": { "interactable": false },
          "children": [ { "name": "Sleeper", "UiRect": { "fill": 0 }, "Button": {} } ] },
        { "name": "Window", "UiRect": { "at": [0, 150], "size": 100 }, "RectMask": {},
          "children": [ { "name": "Cut", "UiRect": { "at": [60, 0], "size": [200, 100] }, "Button": {} } ] } ] })");
    Listen(screen), Listen(dialog);
    // Window shows x 490 to 590, Cut reaches from 500 to 700. So x 540 hits Cut, but x 600 lies in
    // the part that is masked away and goes to Below. Small is drawn 15 to each side of (540,
    // 1260), yet still answers 40 away from its middle and no longer at 60.
    const std::pair<Vec2, Lines> taps[] = {
        {{540, 960}, {"Below"}},     {{690, 960}, {"Below"}},  {{390, 960}, {}},
        {{540, 1120}, {"Cut"}},      {{600, 1120}, {"Below"}}, {{540 + 40, 1260 + 40}, {"Small"}},
        {{540 + 60, 1260 + 60}, {}},
    };
    for (const auto& [place, expected] : taps) {
        Tap(place);
        EXPECT_EQ(Clicked(), expected) << place.x << ", " << place.y;
    }
    // Dim fills the dialog's canvas and takes hits without being a button, so the tap ends there.
    dialog.Find("Dim")->SetActive(true);
    Tap({540, 960});
    EXPECT_EQ(Clicked(), Lines{});
    // Behind the screen's canvas, Dim no longer keeps the tap from Below.
    dialog.Get<Canvas>()->order = -1;
    Tap({540, 960});
    EXPECT_EQ(Clicked(), Lines{"Below"});
}

TEST_F(UiPointerTest, ACanvasInTheSceneIsTouchedWhereTheCameraShowsIt) {
    SceneObject& eye = runtime.world.Create("Camera");
    eye.SetPosition({2, 0, -10});
    eye.Add<Camera>();
    // At scale 0.01 the sign is 2 units wide. The camera shows one unit as 100 pixels, so the
    // sign, 1 unit right of and above the camera, has its middle at (640, 1060) and reaches 100
    // pixels to each side.
    SceneObject& sign = Make(
        R"({ "position": [3, 1], "scale": 0.01, "UiRect": { "size": 200 }, "Canvas": { "inScene": true, "layer": 0 },
        "children": [ { "name": "Ride", "UiRect": { "fill": 0 }, "Button": {} } ] })");
    Listen(sign);
    Tap({500, 960});
    EXPECT_EQ(Clicked(), Lines{});
    Tap({640 + 90, 1060 - 90});
    EXPECT_EQ(Clicked(), Lines{"Ride"});
    // With the camera 2 units further right, the sign's middle moves to x 440. The tap at 350 is
    // again 90 away from it, just inside the edge.
    eye.SetPosition({4, 0, -10});
    Tap({540 - 190, 1060});
    EXPECT_EQ(Clicked(), Lines{"Ride"});
}

TEST_F(UiPointerTest, APressIsLetGoBySlidingOffOrByTheSystem) {
    SceneObject& screen = Make(R"({ "Canvas": {}, "children": [ { "name": "Button", "UiRect": { "size": 200 },
        "Image": { "sprite": "picture" }, "Button": {} } ] })");
    Listen(screen);
    Swipe({540, 960}, {600, 960});
    EXPECT_EQ(Clicked(), Lines{"Button"});
    // The button ends at x 640, so this finger leaves it before it lets go.
    Swipe({540, 960}, {800, 960});
    EXPECT_EQ(Clicked(), Lines{});
    // Who swipes as far as a piece is wide plays, though all of it lies on the button.
    Swipe({480, 960}, {600, 960});
    EXPECT_EQ(Clicked(), Lines{});
    // A press that the system cancels has no release, and must not count as one.
    runtime.input.Press(1, {540, 960});
    runtime.input.Cancel(1);
    runtime.RunFor(0.1);
    EXPECT_EQ(Clicked(), Lines{});
    // Down and up within one frame is a tap all the same.
    runtime.input.Press(1, {540, 960});
    runtime.input.Release(1, {540, 960});
    runtime.RunFrame();
    EXPECT_TRUE(runtime.input.PressBegan());
    EXPECT_FALSE(runtime.input.PressBeganBesideInterface());
    runtime.RunFrame();
    EXPECT_EQ(Clicked(), Lines{"Button"});
    // Nothing lies in this corner, so the press is left to the game rather than the interface.
    runtime.input.Press(1, {10, 10});
    runtime.RunFrame();
    EXPECT_TRUE(runtime.input.PressBeganBesideInterface());
}

TEST_F(UiPointerTest, WhoTapsFasterThanFramesComeHasStoppedWhenTheyStop) {
    Listen(Make(
        R"({ "Canvas": {}, "children": [ { "name": "Button", "UiRect": { "size": 200 }, "Button": {} } ] })"));
    runtime.clock.SetFrameStep(std::chrono::milliseconds(125));
    // All twenty taps are queued before a single frame runs. Two of them become clicks and the
    // rest are dropped, so that no clicks trickle in over the 40 frames after the finger has
    // stopped.
    for (int tap = 0; tap < 20; ++tap) {
        runtime.input.Press(1, {540, 960});
        runtime.input.Release(1, {540, 960});
    }
    for (int frame = 0; frame < 6; ++frame) runtime.RunFrame();
    EXPECT_EQ(Clicked(), (Lines{"Button", "Button"}));
    for (int frame = 0; frame < 40; ++frame) runtime.RunFrame();
    EXPECT_EQ(Clicked(), Lines{});
}

TEST_F(UiPointerTest, TheBackKeyPressesTheWayOutThatNothingCovers) {
    SceneObject& screen = Make(R"({ "Canvas": {}, "children": [
        { "name": "First", "UiRect": { "size": 100 }, "Button": {}, "BackKeyButton": {} },
        { "name": "Second", "UiRect": { "size": 100 }, "Button": {}, "BackKeyButton": {} } ] })");
    Listen(screen);
    int unanswered = 0;
    runtime.interface.backKeyUnanswered.Subscribe([&] { ++unanswered; });
    // Both buttons lie at the same place and the later child is in front. The first key press
    // clicks Second, which is then hidden, the next one clicks First, and the third finds no
    // button left and is reported as unanswered. The names are read here without emptying the
    // list, as the final check wants both.
    for (int i = 0; i < 3; ++i) {
        runtime.input.PressKey(Input::backKey);
        runtime.RunFor(0.1);
        if (!clicked.empty()) screen.Find(clicked.back())->SetActive(false);
    }
    EXPECT_EQ(Clicked(), (Lines{"Second", "First"}));
    EXPECT_EQ(unanswered, 1);
}

// --- The button whose click waits for its animation

class AnimatedButtonTest : public UiTest {
protected:
    // Makes a button in the middle of the screen with the given members, written as a JSON object.
    // The controller is stored before the canvas is made, because the Animator in the data refers
    // to it by name. Its Pressed state lasts 0.2 seconds, which is what the click waits for unless
    // the members say otherwise.
    AnimatedButton& MakeButton(const std::string& fields, bool animated = true) {
        runtime.animatorControllers.Put(
            "Button",
            std::make_shared<AnimatorController>(AnimatorController::Read(
                "Button", ParseJson(R"({ "states": { "Idle": {}, "Pressed": { "length": 0.2 } } })"))));
        SceneObject& canvas =
            Make(R"({ "Canvas": {}, "children": [ { "name": "Button", "UiRect": { "size": 200 }, )" +
                 std::string(animated ? R"("Animator": { "controller": "Button" }, )" : "") +
                 R"("Image": { "color": "#102030" }, "AnimatedButton": )" + fields + "} ] }");
        auto& button = *canvas.Find("Button")->Get<AnimatedButton>();
        button.onClick.AddListener([this] { ++clicks; });
        return button;
    }
    // Press and release fall into the same frame. The short run afterwards lets the button hear
    // them but ends well before the 0.2 seconds of Pressed.
    void TapIt(PointerButton with = PointerButton::Primary) {
        runtime.input.Press(Input::mouse, {540, 960}, with);
        runtime.input.Release(Input::mouse, {540, 960});
        runtime.RunFor(0.03);
    }

    int clicks = 0;
};

TEST_F(AnimatedButtonTest, TheClickComesWhenThePressHasBeenSeen) {
    AnimatedButton& button = MakeButton("{}");
    TapIt();
    EXPECT_TRUE(button.Get<Animator>()->IsInState("Pressed"));
    runtime.RunFor(0.15);
    EXPECT_EQ(clicks, 0);
    // The first press is about 0.18 seconds old here and still being shown, so this tap is lost
    // instead of adding a second click.
    TapIt();  // not heard
    runtime.RunFor(0.05);
    EXPECT_EQ(clicks, 1);
    runtime.RunFor(0.5);
    EXPECT_EQ(clicks, 1);
}

TEST_F(AnimatedButtonTest, OneThatMayBePressedMeanwhileDeliversTheEarlierClickAtOnce) {
    MakeButton(R"({ "CanPressDuringAnimation": true, "overrideAnimationWaitTime": true,
                    "animationOverrideWaitTime": 0.5 })");
    TapIt();
    runtime.RunFor(0.3);
    EXPECT_EQ(clicks, 0);
    // The first click would be due after 0.5 seconds and only 0.33 have passed. The second tap
    // delivers it at once and begins a wait of its own, which is over after the next two runs of
    // 0.3.
    TapIt();
    EXPECT_EQ(clicks, 1);
    runtime.RunFor(0.3);
    EXPECT_EQ(clicks, 1);
    runtime.RunFor(0.3);
    EXPECT_EQ(clicks, 2);
}

TEST_F(AnimatedButtonTest, WithoutAnAnimatorTheClickComesAtTheFramesEnd) {
    AnimatedButton& button = MakeButton("{}", false);
    button.Press();
    EXPECT_EQ(clicks, 0);
    runtime.RunFrame();
    EXPECT_EQ(clicks, 1);
    // The secondary mouse button doesn't press it.
    TapIt(PointerButton::Secondary);
    runtime.RunFor(0.1);
    EXPECT_EQ(clicks, 1);
}

TEST_F(AnimatedButtonTest, OneThatIsNotInteractableIsOnlyDimmed) {
    AnimatedButton& button = MakeButton(R"({ "nonInteractiveImageAlpha": 0.5, "buttonImage": "" })");
    const Image& image = *button.Get<Image>();
    const Color color = image.GetColor();
    button.SetInteractable(false);
    EXPECT_EQ(image.GetColor(), color.WithAlpha(0.5f));
    // A tap, a press from code and a played state must all be without effect: no click comes and
    // the Animator stays in Idle.
    TapIt();
    button.Press();
    button.Play("Pressed");
    runtime.RunFor(0.5);
    EXPECT_EQ(clicks, 0);
    EXPECT_TRUE(button.Get<Animator>()->IsInState("Idle"));
    button.SetInteractable(true);
    EXPECT_EQ(image.GetColor(), color);
}

TEST_F(AnimatedButtonTest, ThePressIsForgottenWhenItCouldNotBePressedAnyMore) {
    AnimatedButton& button = MakeButton("{}");
    SceneObject& canvas = *button.Object().Parent();
    // Made after the button and therefore in front of it, this takes hits over the whole canvas
    // once it is shown.
    SceneObject& cover =
        Make(R"({ "UiRect": { "fill": 0 }, "Image": { "color": "#102030", "takesHits": true } })", &canvas);
    cover.SetActive(false);
    auto& group = canvas.Add<CanvasGroup>();
    // Taps, then covers or locks the button while its press is still being shown, and returns how
    // many clicks came. Whether the button can be pressed is asked again when the click is due.
    // The press must end in either case, or IsAnyPressed would stay true. Both obstacles are
    // removed before the next call.
    const auto clicksWhen = [&](bool isCovered, bool isLocked) {
        clicks = 0;
        TapIt();
        cover.SetActive(isCovered);
        group.interactable = !isLocked;
        EXPECT_TRUE(AnimatedButton::IsAnyPressed());
        runtime.RunFor(0.5);
        EXPECT_FALSE(AnimatedButton::IsAnyPressed());
        cover.SetActive(false);
        group.interactable = true;
        return clicks;
    };
    EXPECT_EQ(clicksWhen(true, false), 0) << "a dialog has opened over it";
    EXPECT_EQ(clicksWhen(false, true), 0) << "its dialog closes";
    EXPECT_EQ(clicksWhen(false, false), 1);
    // What is seen of it can be pressed, though its middle lies beyond the edge.
    button.GetRect().SetAnchoredPosition({-590, 0});
    runtime.input.Press(Input::mouse, {30, 960});
    runtime.input.Release(Input::mouse, {30, 960});
    runtime.RunFor(0.5);
    EXPECT_EQ(clicks, 2);
}

TEST_F(AnimatedButtonTest, HiddenDuringThePressItAnswersAgainWhenShown) {
    AnimatedButton& button = MakeButton("{}");
    TapIt();
    button.Object().SetActive(false);
    runtime.RunFor(0.5);
    // The pending click is dropped by hiding and doesn't come later. The press is dropped with it,
    // otherwise the tap below would go unheard.
    button.Object().SetActive(true);
    runtime.RunFor(0.5);
    EXPECT_EQ(clicks, 0);
    TapIt();
    runtime.RunFor(0.3);
    EXPECT_EQ(clicks, 1);
}

}  // namespace
}  // namespace Engine
