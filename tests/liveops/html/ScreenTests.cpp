/*
 * Drives an HTML page inside a scroll view with simulated taps, drags and keys, and watches what
 * reaches the browser, the clipboard and the scroll position. The fixture builds the scene and
 * replaces the browser with a list of addresses. Screen positions count upwards from the bottom in
 * units half the size of a page pixel, while the page counts downwards from its top, so the tests
 * convert between the two. Frames must run between input and check for the scene to react.
 */
#include <gmock/gmock.h>

#include "engine/frame/Outside.h"
#include "engine/ui/ScrollView.h"
#include "liveops/html/screen/PageMouse.h"
#include "tests/engine/UiTest.h"

namespace {

using namespace VUV::Liveops::DynamicRenderer::HtmlParser;
using namespace Engine;

// A page of 540 pixels on a screen that is twice as wide, with 960 of them in sight.
class ScreenTest : public UiTest {
protected:
    ScreenTest() {
        SceneObject& screen = Make(R"({ "Canvas": {}, "children": [
            { "name": "View", "UiRect": { "fill": [0, 0, 0, 0] } } ] })");
        SceneObject& view = *screen.Find("View");
        SceneObject& text = view.AddChild("Text");
        auto& rect = text.Add<UiRect>();
        // Anchored and pivoted at the top edge, so the text hangs from the top of the view and
        // grows downwards with its page.
        rect.SetAnchors({0, 1}, {1, 1});
        rect.SetPivot({0.5f, 1});
        rect.SetWidth(1080);
        rect.SetAnchoredPosition({});
        page = text.Add<HtmlPage>();
        scroll = view.Add<ScrollView>();
        scroll->content = rect;
        // Records addresses instead of opening them, which lets the tests check both what was
        // opened and how often.
        runtime.outside.browser = [this](const std::string& address) { opened.push_back(address); };
    }

    // In the middle of a link, as its page counts.
    void TapLink(std::string_view id) {
        EXPECT_GT(UiRect::Of(page->Object())->Size().y, 0) << "laid out";
        const RRect area = page->Page().GetElementRectangle(id).value();
        const RPoint offset = page->Page().scrollOffset;
        // Five pixels inside the element's corner, doubled and turned upside down. With no
        // scrolling, a link at 20, 100 is tapped at (20 + 5) * 2 = 50 and 1920 - (100 + 5) * 2 =
        // 1710.
        Tap({static_cast<float>(area.x + offset.x + 5) * 2,
             1920 - static_cast<float>(area.y + offset.y + 5) * 2});
    }

    Handle<HtmlPage> page;
    Handle<ScrollView> scroll;
    std::vector<std::string> opened;
};

TEST_F(ScreenTest, LinksLeadToPlacesOfThePageAndIntoTheBrowser) {
    page->SetHtml(
        "<style>body { margin: 0 }</style><a id=down href='#place'>Down</a> <a id=web "
        "href='https://loopride.example/?a=1&b=2'>Web</a> <a id=odd href='file:///etc/passwd'>Odd</a>"
        "<div style='height: 1500px'></div><p id=place>Here</p><div style='height: 1500px'></div>",
        {});
    TapLink("web");
    TapLink("odd");
    EXPECT_THAT(opened, testing::ElementsAre("https://loopride.example/?a=1&b=2"));
    // 1 is the top of the page: links that lead out of it, or nowhere, must not scroll.
    EXPECT_EQ(scroll->NormalizedPosition().y, 1);

    TapLink("down");
    runtime.RunFor(1);
    const double place = page->Page().GetElementRectangle("place")->y * 2;
    // Turns the normalized position into the distance scrolled from the top. With 4000 units
    // hidden and a position of 0.2 that is 3200, which fits a place at 1600 page pixels. The tall
    // block after the place leaves enough page below for it to reach the top.
    EXPECT_NEAR((1 - scroll->NormalizedPosition().y) * scroll->HiddenSize().y, place, 1);
}

TEST_F(ScreenTest, WhatHasAFixedPlaceStaysThereWhileThePageScrolls) {
    int pressed = 0;
    page->Page().events.linkClicked.Subscribe([&](HtmlLinkClickedEventArgs& link) {
        link.handled = true;
        ++pressed;
    });
    page->SetHtml(
        "<p>A text</p><div style='height: 2000px'></div>"
        "<a style='position: fixed; left: 50%; top: 50%' href='help://write'>Write</a>",
        {});
    // The link's corner is at half of 540 by 960 page pixels, which is 540, 960 on the screen; ten
    // units right and down lie inside it. The same point is tapped before and after scrolling, so
    // a link that moved along would miss the second tap.
    const Vec2 middle{540 + 10, 960 - 10};
    runtime.RunFrame();
    Tap(middle);
    scroll->SetVerticalPosition(0.3f);
    runtime.RunFrame();
    Tap(middle);
    EXPECT_EQ(pressed, 2);
}

TEST_F(ScreenTest, AMouseSelectsTextsAndOpensAMenuWhileAFingerMovesThePage) {
    std::string copied;
    runtime.outside.clipboard = [&](const std::string& text) { copied = text; };
    page->Object().Add<PageMouse>();
    page->SetHtml(
        "<style>body { margin: 0 }</style><p id=first>Some words</p><a id=web "
        "href='https://loopride.example/'>Web</a>"
        "<div style='height: 3000px'></div>",
        {});
    ASSERT_GT(UiRect::Of(page->Object())->Size().y, 0) << "laid out";
    const RRect words = page->Page().GetElementRectangle("first").value();
    // Leaves out the scroll offset, so this height is right only while the page is at its top.
    const float middle = 1920 - static_cast<float>(words.y + words.height / 2) * 2;
    const auto drag = [&](int pointer, Vec2 from, Vec2 to) {
        runtime.RunFor(1);
        runtime.input.Press(pointer, from);
        runtime.RunFrame();
        // Moves in three steps with a frame after each, so the drag is seen under way and not as
        // one jump.
        for (const float part : {0.3f, 0.6f, 1.0f}) {
            runtime.input.Move(pointer, from + (to - from) * part);
            runtime.RunFrame();
        }
        runtime.input.Release(pointer, to);
        runtime.RunFrame();
    };
    // Starts at the left edge and ends far right of the words, to select the whole line.
    drag(Input::mouse, {2, middle}, {1000, middle});
    runtime.input.PressKey("Copy");
    runtime.RunFrame();
    EXPECT_EQ(copied, "Some words");
    EXPECT_EQ(scroll->NormalizedPosition().y, 1);
    TapLink("web");
    // The page and PageMouse share one object here, and a single click must still open the link a
    // single time.
    EXPECT_EQ(opened.size(), 1u) << "once";

    // Emptied so that the check at the end can't pass on what the key copied before.
    copied.clear();
    const auto openMenu = [&] {
        runtime.input.Press(Input::mouse, {20, middle}, PointerButton::Secondary);
        runtime.RunFrame();
        runtime.input.Release(Input::mouse, {20, middle});
        runtime.RunFrame();
    };
    openMenu();
    openMenu();  // closes the first one
    const auto choose = [&](const char* text) {
        runtime.RunFrame();
        SceneObject* const item = runtime.world.Find(text);
        // Inside a lambda this leaves only the lambda; the test itself goes on after a missing
        // item.
        ASSERT_NE(item, nullptr) << text;
        runtime.interface.Tap(*item);
        runtime.RunFor(0.5);
        EXPECT_EQ(runtime.world.Find(text), nullptr) << "the menu has closed";
    };
    choose("Select all");
    openMenu();
    choose("Copy");
    // The selection now covers the whole page, link included, so the words are just a part of what
    // is copied.
    EXPECT_THAT(copied, testing::HasSubstr("Some words"));

    // Pointer 1 acts as a finger. Moving up by 600 units pulls the page along, and the position
    // falls below 1.
    drag(1, {500, 800}, {500, 1400});
    EXPECT_LT(scroll->NormalizedPosition().y, 1);
}

}  // namespace
