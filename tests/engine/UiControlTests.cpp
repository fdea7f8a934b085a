/*
 * Drives the controls of the interface as a player would and checks what they show and report. A
 * test builds a canvas from JSON, sends touches, keys or typed text through the runtime's input,
 * lets frames run, and then reads the components, the probe or the drawn vertices. The screen is
 * 1080 by 1920 with its origin at the lower left, so something placed at [200, 0] from the middle
 * is tapped at (740, 960). Fades and spotlights need time as well as touches, and their tests run
 * the clock for part of a second before they look.
 */
#include "engine/ui/Button.h"
#include "engine/ui/ColorUtils.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/ImageAsyncExtensions.h"
#include "engine/ui/InputField.h"
#include "engine/ui/SetCanvasScaler.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Spotlight.h"
#include "engine/ui/TextOutline.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/UiProbe.h"
#include "tests/engine/UiTest.h"

namespace Engine {
namespace {

using Lines = std::vector<std::string>;

class UiControlTest : public UiTest {
protected:
    // All keys are pressed before the one frame runs, so they have to be handled in their order
    // within it.
    void Keys(std::initializer_list<const char*> keys) {
        for (const char* key : keys) runtime.input.PressKey(key);
        runtime.RunFrame();
    }
    void Type(const char* text) {
        runtime.input.Type(text);
        runtime.RunFrame();
    }
};

TEST_F(UiControlTest, AButtonWearsWhatDataSaysWhileItIsPressedOrLocked) {
    // The star in "*-pressed" stands for the button's own sprite, here "picture", so the pressed
    // sprite has to be known under this name.
    runtime.sprites.Put("picture-pressed", {});
    SceneObject& canvas = Make(R"({ "Canvas": {}, "children": [ { "name": "Button", "UiRect": { "size": 200 },
        "Image": { "sprite": "picture", "color": "#FF0000" },
        "Button": { "content": "Face", "pressed": { "sprite": "*-pressed", "shift": [0, -8] },
                    "disabled": { "tint": "#808080" } },
        "children": [ { "name": "Face", "UiRect": { "at": [0, 7] } } ] } ] })");
    SceneObject& face = *canvas.Find("Button/Face");
    Button& button = *canvas.Find("Button")->Get<Button>();
    // Draws the stage and gives the red of the first vertex, or -1 if nothing was drawn. This
    // reads the colour that reaches the screen and not the one that the Image was given.
    const auto reds = [&] {
        DrawList list;
        list.Begin({1080, 1920});
        runtime.stage.Draw(list);
        return list.Vertices().empty() ? -1 : list.Vertices()[0].color[0];
    };
    EXPECT_EQ(reds(), 255);
    runtime.input.Press(1, {540, 960});
    runtime.RunFrame();
    // The content stands at 7 and is shifted by -8 while the finger is down, which gives -1.
    // Letting go must bring back 7, not 0.
    EXPECT_EQ(face.LocalPosition().y, -1);
    runtime.input.Release(1, {540, 960});
    runtime.RunFrame();
    EXPECT_EQ(face.LocalPosition().y, 7);
    button.SetInteractable(false);
    // The tint is multiplied with the picture's own colour: 255 times 128 / 255 is 128.
    EXPECT_EQ(reds(), 128);
    Tap({540, 960});
    // The one press is the earlier press and release; the tap on the locked button adds none.
    EXPECT_EQ(button.PressesDone(), 1);
}

// Tapping B turns A off, and tapping B again changes nothing, since one of them has to stay on. B
// therefore reports two changes: on with the first tap, off when A is tapped. The page that A's
// listener adds becomes a sibling of both toggles in the middle of a switch, so switching has to
// bear a list of children that grows meanwhile.
TEST_F(UiControlTest, AToggleSwitchesAndOneOfSeveralStaysOn) {
    SceneObject& canvas = Make(R"({ "Canvas": {}, "children": [
        { "name": "A", "UiRect": { "at": [-200, 0], "size": 100 }, "Toggle": { "isOn": true, "isOneOfSeveral": true, "shownWhenOn": "On" },
          "children": [ { "name": "On" } ] },
        { "name": "B", "UiRect": { "at": [200, 0], "size": 100 }, "Toggle": { "isOneOfSeveral": true, "shownWhenOn": "On" },
          "children": [ { "name": "On" } ] } ] })");
    const auto on = [&] {
        return std::pair(canvas.Find("A/On")->IsActive(), canvas.Find("B/On")->IsActive());
    };
    int changes = 0;
    canvas.Find("B")->Get<Toggle>()->onChange.AddListener([&] { ++changes; });
    // As a page that is made when it is first asked for.
    canvas.Find("A")->Get<Toggle>()->onChange.AddListener([&] { canvas.AddChild("Page"); });
    EXPECT_EQ(on(), std::pair(true, false));
    Tap({740, 960});
    EXPECT_EQ(on(), std::pair(false, true));
    Tap({740, 960});
    EXPECT_EQ(on(), std::pair(false, true));
    Tap({340, 960});
    EXPECT_EQ(on(), std::pair(true, false));
    EXPECT_EQ(changes, 2);
}

TEST_F(UiControlTest, ASliderFollowsTheFingerWithinItsRange) {
    SceneObject& canvas =
        Make(R"({ "Canvas": {}, "children": [ { "name": "Slider", "UiRect": { "size": [400, 40] },
        "Slider": { "maxValue": 10, "wholeNumbers": true, "fill": "Fill", "handle": "Handle" }, "children": [
            { "name": "Fill", "UiRect": { "fill": 0 }, "Image": {} }, { "name": "Handle", "UiRect": { "size": 60 } } ] } ] })");
    Slider& slider = *canvas.Find("Slider")->Get<Slider>();
    std::vector<float> values;
    slider.onValueChanged.Subscribe([&](float value) { values.push_back(value); });
    // The slider is 400 wide around x 540 and so reaches from 340 to 740. With values from 0 to
    // 10, the finger gives (540 - 340) / 400 * 10 = 5 where it lands and 9 at x 700. A value is
    // reported when it changes, not once for each movement.
    Swipe({540, 960}, {700, 960}, 2);
    EXPECT_EQ(values, (std::vector<float>{5, 6, 7, 9}));
    EXPECT_EQ(canvas.Find("Slider/Fill")->Get<Image>()->Amount(), 0.9f);
    // The middle of the handle lies at the value: 340 + 0.9 * 400 = 700, less half its width of 60
    // is 670.
    EXPECT_EQ(OnScreen(canvas, "Slider/Handle"), (Area{670, 930, 60, 60}));
    // A value beyond the range is brought to its end. Narrowing the range does the same to the
    // value already there: 10 becomes 4, which is the upper end again.
    slider.SetValue(100);
    EXPECT_EQ(slider.Value(), 10);
    slider.SetRange(0, 4);
    EXPECT_EQ(slider.NormalizedValue(), 1);
}

TEST_F(UiControlTest, AFieldTakesWhatIsTypedUntilThePlayerCommitsIt) {
    SceneObject& canvas = Make(R"({ "Canvas": {}, "children": [
        { "name": "Field", "UiRect": { "size": [400, 100] }, "InputField": { "label": "Text", "placeholder": "Hint", "characterLimit": 5 },
          "children": [ { "name": "Text", "UiRect": { "fill": 0 }, "Label": {} }, { "name": "Hint" } ] } ] })");
    InputField& field = *canvas.Find("Field")->Get<InputField>();
    Lines ended;
    field.onEndEdit.Subscribe([&](const std::string& text) {
        // The field is emptied before the text is used, so the text handed to the listener must
        // not change along with the field's own.
        field.SetText("");
        ended.push_back(text);
    });
    // Sees one letter at a time and returns what to write instead; 0 drops the letter.
    field.onValidateInput = [](char32_t letter) {
        return letter == U'x' ? 0 : letter == U'a' ? U'A' : letter;
    };
    Type("nobody listens");
    Tap({540, 960});
    Type("axé<b>cd");
    // The a becomes A, the x is dropped, and é, <, b and > fill the limit of 5, so c and d find no
    // room. The limit counts letters and not bytes, as é takes two in UTF-8, and the tag stays
    // plain text.
    EXPECT_EQ(field.Text(), "Aé<b>");
    EXPECT_FALSE(canvas.Find("Field/Hint")->IsActive());
    // Backspace takes the > at the end, Home and Delete take the A in front, and Right steps over
    // the é, so that the ü lands behind it.
    Keys({"Backspace", "Home", "Delete", "Right"});
    Type("ü");
    EXPECT_EQ(field.Text(), "éü<b");
    // Touching elsewhere ends the typing and keeps the text, but doesn't count as a commit:
    // onEndEdit waits for Return.
    Tap({10, 10});
    Type("gone");
    EXPECT_EQ(field.Text(), "éü<b");
    EXPECT_EQ(ended, Lines{});
    field.Activate();
    Keys({"End", "Return"});
    EXPECT_EQ(ended, Lines{"éü<b"});
    EXPECT_FALSE(runtime.interface.IsTyping());
}

TEST_F(UiControlTest, ALongTextHasLinesAndShowsWhereItIsWritten) {
    SceneObject& canvas = Make(R"({ "Canvas": {}, "children": [
        { "name": "Field", "UiRect": { "size": [400, 200] }, "InputField": { "label": "Text", "caret": "Caret", "hasLines": true },
          "children": [
            { "name": "Text", "UiRect": { "anchor": [0, 1, 1, 1], "pivot": "top", "size": [0, "content"] }, "Label": { "style": { "size": 40, "align": "Left", "anchor": "Top" } } },
            { "name": "Caret", "active": false, "UiRect": { "size": [4, 40] } } ] } ] })");
    InputField& field = *canvas.Find("Field")->Get<InputField>();
    field.Activate();
    for (const char* line : {"one", "two", "three", "four"}) {
        Type(line);
        // With "hasLines" Return writes a new line where it would otherwise commit the text.
        Keys({"Return"});
    }
    EXPECT_EQ(field.Text(), "one\ntwo\nthree\nfour\n");
    // The text is now far higher than the field's 200 units. To keep the caret inside the field,
    // the text has to be moved along with it, at its end as well as after Home.
    for (int i = 0; i < 3; ++i) Type("more and more words ");
    const auto isCaretInside = [&] {
        const Area caret = OnScreen(canvas, "Field/Caret"), box = OnScreen(canvas, "Field");
        return caret[1] >= box[1] && caret[1] + caret[3] <= box[1] + box[3];
    };
    EXPECT_TRUE(isCaretInside());
    Keys({"Home"});
    EXPECT_TRUE(isCaretInside());
    // Home leads to the beginning of the whole text, so two steps down reach the start of "three".
    // After the 2 the caret stands behind one letter, and Up keeps that column: the 1 lands behind
    // the t of "two".
    Keys({"Down", "Down"});
    Type("2");
    Keys({"Up"});
    Type("1");
    EXPECT_EQ(field.Text().substr(0, 15), "one\nt1wo\n2three");
}

TEST_F(UiControlTest, ADropdownOffersItsOptionsUntilOneIsChosen) {
    SceneObject& canvas =
        Make(R"({ "Canvas": {}, "children": [ { "name": "Language", "UiRect": { "size": [400, 100] },
        "Dropdown": { "label": "Text", "list": "List", "option": "List/Option", "options": ["English", "Deutsch", "Suomi"] },
        "children": [ { "name": "Text", "UiRect": { "fill": 0 }, "Label": {} },
            { "name": "List", "active": false, "UiRect": { "anchor": "bottom", "pivot": "top", "size": [400, "content"] }, "VerticalGroup": {},
              "children": [ { "name": "Option", "active": false, "UiRect": { "size": [400, 100] }, "Button": {},
                              "children": [ { "name": "Text", "UiRect": { "fill": 0 }, "Label": {} } ] } ] } ] } ] })");
    UiProbe probe;
    // Press only starts the touch; it takes frames until the finger has gone down and up again,
    // and what the button does can't be checked before that.
    const auto press = [&](const char* name) {
        probe.Press(name);
        while (probe.IsPressUnderWay()) runtime.RunFrame();
    };
    int chosen = -1;
    canvas.Find("Language")->Get<Dropdown>()->onValueChanged.Subscribe([&](int value) { chosen = value; });
    EXPECT_EQ(probe.Texts(), Lines{"English"});
    press("Language");
    // The inactive Option is a pattern: the list holds a copy for each option, named after it, and
    // the pattern itself isn't offered.
    EXPECT_EQ(probe.Buttons(), (Lines{"Language", "English", "Deutsch", "Suomi"}));
    EXPECT_FALSE(runtime.interface.IsTyping());
    press("Suomi");
    // One more frame, so that the list is closed and its buttons are gone when the probe looks
    // again.
    runtime.RunFrame();
    EXPECT_EQ(chosen, 2);
    EXPECT_EQ(probe.Buttons(), Lines{"Language"});
    EXPECT_EQ(probe.Texts(), Lines{"Suomi"});
    press("Language");
    // A touch beside the open list closes it without a choice.
    Tap({10, 10});
    EXPECT_EQ(probe.Buttons(), Lines{"Language"});
}

TEST_F(UiControlTest, TheProbeNamesOnlyWhatAPlayerCouldSeeAndPress) {
    SceneObject& canvas = Make(R"({ "Canvas": {}, "children": [
        { "name": "Play", "UiRect": { "at": [0, -500], "size": 200 }, "Button": {},
          "children": [ { "name": "Text", "UiRect": { "fill": 0 }, "Label": { "text": "<b>Level</b><br>7" } } ] },
        { "name": "Same", "UiRect": { "at": [0, 500], "size": 200 }, "Button": {} },
        { "name": "Box", "UiRect": { "size": 0 }, "children": [ { "name": "Same", "UiRect": { "at": [0, 200], "size": 200 }, "Button": {} } ] },
        { "name": "Locked", "UiRect": { "at": [0, 800], "size": 200 }, "Button": { "interactable": false } },
        { "name": "Away", "UiRect": { "at": [2000, 0], "size": 200 }, "Button": {} },
        { "name": "Faded", "CanvasGroup": { "alpha": 0 }, "children": [ { "name": "T", "UiRect": { "size": 90 }, "Label": { "text": "Unseen" } } ] } ] })");
    UiProbe probe;
    // The order is from the top of the screen down: 500, 200, then -500. Box has no size of its
    // own, yet its child counts. Locked can't be pressed and Away lies outside the screen, so
    // neither is named.
    EXPECT_EQ(probe.Buttons(), (Lines{"Same", "Same", "Play"}));
    // Tags are left out and a <br> becomes a space. The text in the group with alpha 0 isn't
    // reported.
    EXPECT_EQ(probe.Texts(), Lines{"Level 7"});
    EXPECT_THROW(probe.Press("Locked"), std::invalid_argument);
    // Dim leaves 900 units free at the top and covers y 0 to 1020. Play, around y 460, lies under
    // it with its text, while the two others begin at 1360 and 1060 and stay within reach. Title
    // comes after Dim in the same canvas and so lies above it.
    SceneObject& dialog = Make(R"({ "Canvas": { "order": 1 }, "children": [
        { "name": "Dim", "UiRect": { "fill": [0, 900, 0, 0] }, "Image": { "takesHits": true } },
        { "name": "Title", "UiRect": { "at": [0, -500], "size": 200 }, "Label": { "text": "Hello" } } ] })");
    EXPECT_EQ(probe.Buttons(), (Lines{"Same", "Same"}));
    EXPECT_EQ(probe.Texts(), Lines{"Hello"});
    dialog.Destroy();
    canvas.Destroy();
    runtime.RunFrame();
    EXPECT_EQ(probe.Buttons(), Lines{});
}

TEST_F(UiControlTest, AFadeTakesItsTimeAndOutlivesItsPicture) {
    SceneObject& canvas =
        Make(R"({ "Canvas": {}, "children": [ { "name": "Dim", "Image": { "color": "#102030" } } ] })");
    const Handle<Image> image = canvas.Find("Dim")->Get<Image>();
    // The duration comes before the alpha to reach. Both are plain numbers, so the compiler won't
    // notice if they are exchanged.
    const Task<> fade = ImageAsyncExtensions::FadeAsync(image, 0.5f, 0);
    runtime.RunFor(0.25);
    EXPECT_NEAR(image->GetColor().a, 0.5f, 0.001f);
    runtime.RunFor(0.25);
    EXPECT_EQ(image->GetColor().a, 0);
    EXPECT_TRUE(fade.IsDone());
    // With no duration the alpha is set within the call, before any frame has run.
    ImageAsyncExtensions::FadeAsync(image, 0, 0.6f);
    EXPECT_EQ(image->GetColor().a, 0.6f);

    CancellationSource source;
    const Task<> cancelled = ImageAsyncExtensions::FadeAsync(image, 0.5f, 0, source.Token());
    runtime.RunFor(0.25);
    source.Cancel();
    runtime.RunFor(0.1);
    // Halfway from 0.6 to 0 is 0.3. Cancelling leaves the picture there; it neither jumps to the
    // end nor goes back.
    EXPECT_NEAR(image->GetColor().a, 0.3f, 0.001f);
    // The picture is destroyed during its fade. The task has to finish all the same, or whoever
    // waits for it would wait for ever.
    const Task<> left = ImageAsyncExtensions::FadeAsync(image, 0.5f, 0);
    canvas.Destroy();
    runtime.RunFor(0.1);
    EXPECT_TRUE(left.IsDone());
}

TEST_F(UiControlTest, AnOutlinedTextKeepsItsCopiesTheSame) {
    SceneObject& canvas = Make(R"({ "Canvas": {}, "children": [ { "name": "Text", "UiRect": { "size": 300 },
        "TextOutline": { "foregroundAsset": "Face", "underlayAsset": "Shadow" }, "children": [
            { "name": "Shadow", "UiRect": { "size": 300 }, "Label": {} },
            { "name": "Face", "UiRect": { "size": 300 }, "Label": {} } ] } ] })");
    TextOutline& text = *canvas.Find("Text")->Get<TextOutline>();
    const Label &face = *canvas.Find("Text/Face")->Get<Label>(),
                &shadow = *canvas.Find("Text/Shadow")->Get<Label>();
    text.SetFontSize(50);
    text.SetText("Hi");
    text.SetColor({1, 0, 0});
    // Joined into one text, so that a single comparison covers both copies and what the component
    // itself returns.
    EXPECT_EQ(face.Text() + shadow.Text() + text.Text(), "HiHiHi");
    // At size 50 the underlay lies 5 units lower. The colour given goes to the underlay, while the
    // face in front keeps its own.
    EXPECT_EQ(shadow.GetRect().AnchoredPosition(), (Vec2{0, -5}));
    EXPECT_EQ(shadow.GetColor(), text.GetColor());
    EXPECT_NE(face.GetColor(), text.GetColor());
}

TEST_F(UiControlTest, ScalersChooseByTheScreensProportions) {
    SceneObject& canvas = Make(R"({ "Canvas": {}, "CanvasScaler": {} })");
    auto& byDevice = canvas.Add<SetCanvasScalerByDevice>();
    // Both set the weight of the same CanvasScaler, so the loop has to read it after the one and
    // before the other.
    auto& forSection = canvas.Add<SetCanvasScalerForSection>();
    const struct {
        Vec2 screen;
        float device, section;
    } cases[] = {{{1080, 1920}, 0, 1}, {{1536, 2048}, 1, 0.45f}, {{1000, 1500}, 0, 1}};
    for (const auto& expected : cases) {
        runtime.screen.Resize(expected.screen);
        byDevice.SetCanvasScaler();
        EXPECT_EQ(canvas.Get<CanvasScaler>()->Weight(), expected.device);
        forSection.SetCanvasScaler();
        EXPECT_EQ(canvas.Get<CanvasScaler>()->Weight(), expected.section);
    }
}

TEST(ColorUtilsTest, NumbersColoursAndTextsAreTheSame) {
    // Red is in the highest of the three bytes: 9014242 is 137 * 65536 + 139 * 256 + 226, or 89,
    // 8B and E2.
    EXPECT_EQ(ColorUtils::ToRGBHex(9014242), "#898BE2");
    EXPECT_EQ(ColorUtils::ColorFromHex(2275605), (Color{34 / 255.0f, 185 / 255.0f, 21 / 255.0f, 1}));
    // Parts outside 0 to 1 are limited first. Half of 255 is 127.5 and is cut to 127, hence 7F and
    // not 80. The alpha isn't written.
    EXPECT_EQ(ColorUtils::ToRGBHex(Color{1.2f, -1, 0.5f, 0}), "#FF007F");
}

TEST_F(UiControlTest, ASpotlightDarkensAllButItsThingsAndOnlyTheyCanBeTouched) {
    runtime.sprites.Put("ui/white", {});
    runtime.sprites.Put("red", {});
    SceneObject& home = Make(R"({ "Canvas": {}, "children": [
        { "name": "Build", "UiRect": { "at": [-200, 0], "size": 100 }, "Image": { "sprite": "red", "color": "#FF0000" }, "Button": {} },
        { "name": "Play", "UiRect": { "at": [200, 0], "size": 100 }, "Button": {} } ] })");
    SceneObject& lesson = Make(R"({ "Canvas": { "order": 5 }, "children": [
        { "name": "Dark", "UiRect": { "fill": 0 }, "Spotlight": { "color": "#00000000", "takesHits": false } } ] })");
    Spotlight& dark = *lesson.Find("Dark")->Get<Spotlight>();
    // Taps the left place and then the right one. The counts add up over the whole test, so it is
    // their growth that tells which button was reached.
    const auto presses = [&] {
        Tap({340, 960});
        Tap({740, 960});
        return std::pair(home.Find("Build")->Get<Button>()->PressesDone(),
                         home.Find("Play")->Get<Button>()->PressesDone());
    };
    // The last vertex belongs to what is drawn on top. The dark has no red in it, so 255 means
    // that Build's picture was drawn after it, although its canvas has the lower order.
    const auto lastRed = [&] {
        DrawList list;
        list.Begin({1080, 1920});
        runtime.stage.Draw(list);
        return static_cast<int>(list.Vertices().back().color[0]);
    };
    EXPECT_EQ(presses(), std::pair(1, 1));
    dark.Darken(*home.Find("Build"));
    runtime.RunFor(0.3);
    // Until now the dark let touches through, as "takesHits" is false; once darkened it holds back
    // the tap on Play but not the one on Build.
    EXPECT_EQ(presses(), std::pair(2, 1));
    EXPECT_EQ(lastRed(), 255) << "it lies above the dark";
    // It goes on where it is.
    home.Find("Build")->SetLocalPosition({200, 0, 0});
    // The two change places, so now the right tap finds Build and the left one Play. Build alone
    // gains a press: the opening belongs to the object and not to the spot where it was.
    home.Find("Play")->SetLocalPosition({-200, 0, 0});
    EXPECT_EQ(presses(), std::pair(3, 1));
    dark.Lighten();
    runtime.RunFor(0.3);
    EXPECT_EQ(presses(), std::pair(4, 2));
}

}  // namespace
}  // namespace Engine
