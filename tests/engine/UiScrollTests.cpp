/*
 * Checks scrolling by finger, by flick and by code, and a list that shows thousands of rows with a
 * handful of objects. The scroll tests move a content of 2000 in a view of 800, so a normalized
 * position of 1 is the top, 0 the bottom, and the way between them 1200 pixels. The list tests act
 * as the source of the rows: the list asks for count, sizes and cells, and the source notes which
 * row each object was last filled with. Positions are compared after frames run by hand.
 */
#include <numeric>
#include <utility>

#include "engine/ui/Button.h"
#include "engine/ui/RecyclingList.h"
#include "engine/ui/UIExtensions.h"
#include "tests/engine/UiTest.h"

namespace Engine {
namespace {

class UiScrollTest : public UiTest {
protected:
    // A view of 600 x 800 in the middle of the screen, with a content of 2000 that holds a button at each
    // end.
    ScrollView& MakeView() {
        // The view covers x 240 to 840 and y 560 to 1360 on the screen. First takes up the top 200
        // of the content, so at the start a finger at y 1200 lies on it.
        SceneObject& canvas =
            Make(R"({ "Canvas": {}, "children": [ { "name": "View", "UiRect": { "size": [600, 800] },
            "RectMask": {}, "ScrollView": { "content": "Content" }, "children": [
                { "name": "Content", "UiRect": { "anchor": "top", "pivot": "top", "size": [600, 2000] }, "children": [
                    { "name": "First", "UiRect": { "anchor": "top", "at": [0, -100], "size": [600, 200] }, "Button": {} },
                    { "name": "Last", "UiRect": { "anchor": "bottom", "at": [0, 100], "size": [600, 200] }, "Button": {} } ] } ] } ] })");
        ScrollView& view = *canvas.Find("View")->Get<ScrollView>();
        for (Button* button : canvas.GetAllInChildren<Button>()) {
            button->onClick.AddListener([this] { ++clicks; });
        }
        return view;
    }
    const UiRect& Item(const ScrollView& view, const char* name) {
        return *UiRect::Of(*view.content->Object().Find(name));
    }

    int clicks = 0;
};

TEST_F(UiScrollTest, ADragScrollsInsteadOfClickingAndAFlickGoesOn) {
    ScrollView& view = MakeView();
    EXPECT_EQ(view.NormalizedPosition(), (Vec2{0, 1}));
    const Vec2 from{540, 1200};
    // 26 pixels are still a tap, while the 120 of the next swipe are a drag that takes the click
    // away from the button.
    Swipe(from, {540, 1226});
    EXPECT_EQ(std::exchange(clicks, 0), 1) << "a finger that shakes";
    Swipe(from, {540, 1320});
    EXPECT_EQ(clicks, 0);
    // 120 of the 1200 pixels would give 0.9. The bounds leave room for the finger's first pixels,
    // which may be lost before the drag begins, and for a little flick.
    const float let = view.NormalizedPosition().y;
    EXPECT_LT(let, 1 - 90 / 1200.0f);
    EXPECT_GT(let, 1 - 130 / 1200.0f);
    runtime.RunFor(0.2);
    EXPECT_LT(view.NormalizedPosition().y, let - 0.05f);
    // A finger that comes down only stops it, and one that rests before it leaves gives no speed.
    view.content->Object().Find("First")->Get<Button>()->GetRect().SetHeight(4000);
    Tap(from);
    EXPECT_EQ(clicks, 0);
    // The content now stands still, so the same tap clicks.
    Tap(from);
    EXPECT_EQ(clicks, 1);
    runtime.input.Press(1, from);
    runtime.RunFrame();
    const float stopped = view.NormalizedPosition().y;
    runtime.RunFor(0.5);
    runtime.input.Move(1, {540, 1300});
    // The finger has moved 100 pixels but then rests for 0.3 seconds. Its earlier speed must be
    // forgotten, or the content would go on after the release.
    runtime.RunFor(0.3);
    runtime.input.Release(1, {540, 1300});
    runtime.RunFrame();
    const float rested = view.NormalizedPosition().y;
    EXPECT_LT(rested, stopped);
    runtime.RunFor(0.5);
    EXPECT_EQ(view.NormalizedPosition().y, rested);
    EXPECT_FALSE(view.IsScrollingByItself());
}

TEST_F(UiScrollTest, ASwipeBetweenTwoFramesScrollsAsWell) {
    const ScrollView& view = MakeView();
    // Press, move and release all arrive in one frame. The 300 pixels must still be scrolled and
    // not be taken for a tap at the last place.
    runtime.input.Press(1, {540, 800});
    runtime.input.Move(1, {540, 1100});
    runtime.input.Release(1, {540, 1100});
    runtime.RunFor(0.1);
    EXPECT_GT(view.content->AnchoredPosition().y, 250);
    EXPECT_EQ(clicks, 0);
}

TEST_F(UiScrollTest, BeyondItsEndItLagsBehindAndSpringsBack) {
    ScrollView& view = MakeView();
    runtime.input.Press(1, {540, 1200});
    runtime.RunFrame();
    // The content is already at its top, so pulling it down leads beyond the end. Of the finger's
    // 500 pixels it follows less than half.
    runtime.input.Move(1, {540, 900});
    runtime.RunFrame();
    runtime.input.Move(1, {540, 700});
    runtime.RunFrame();
    const float beyond = -view.content->AnchoredPosition().y;
    EXPECT_GT(beyond, 150);
    EXPECT_LT(beyond, 250);
    runtime.RunFor(0.3);
    runtime.input.Release(1, {540, 700});
    runtime.RunFor(0.1);
    EXPECT_LT(view.content->AnchoredPosition().y, -50);
    // A tap stops a flick, but it must not stop the way back, or the content would be left hanging
    // beyond its end.
    Tap({540, 900});
    runtime.RunFor(1);
    EXPECT_NEAR(view.content->AnchoredPosition().y, 0, 1e-3) << "also for whoever taps meanwhile";
    EXPECT_FALSE(view.IsScrollingByItself());
}

TEST_F(UiScrollTest, WhatWasHiddenOnItsWayBackFromBeyondItsEndIsShownAtIt) {
    ScrollView& view = MakeView();
    Swipe({540, 1200}, {540, 700});
    EXPECT_LT(view.content->AnchoredPosition().y, -50);
    // Hiding the view interrupts the way back. After it is shown again, the content must still end
    // at the edge and not where it was left.
    view.Object().SetActive(false);
    view.Object().SetActive(true);
    runtime.RunFor(1);
    EXPECT_NEAR(view.content->AnchoredPosition().y, 0, 1e-3);
}

TEST_F(UiScrollTest, WhatWasHiddenInAFlickTakesTheFirstTapWhenItIsShown) {
    ScrollView& view = MakeView();
    Swipe({540, 1200}, {540, 1320});
    view.content->Object().Find("First")->Get<Button>()->GetRect().SetHeight(4000);
    runtime.RunFrame();
    // Hiding ends the flick. If it went on when the view is shown, the tap would merely stop it
    // and no click would come.
    view.Object().SetActive(false);
    view.Object().SetActive(true);
    Tap({540, 1200});
    EXPECT_EQ(clicks, 1);
}

TEST_F(UiScrollTest, OfSeveralFingersItFollowsTheOneThatDraggedLast) {
    const ScrollView& view = MakeView();
    const auto place = [&] { return view.content->AnchoredPosition().y; };
    // Moves one finger, lets a frame pass and returns where the content is then.
    const auto move = [&](int finger, Vec2 to) {
        runtime.input.Move(finger, to);
        runtime.RunFrame();
        return place();
    };
    runtime.input.Press(1, {500, 700});
    runtime.RunFrame();
    const float first = move(1, {500, 900});
    runtime.input.Press(2, {600, 1000});
    runtime.RunFrame();
    EXPECT_NEAR(move(1, {500, 950}), first + 50, 0.01f) << "the other one only rests there";
    // By moving, the second finger takes the content over. From then on the first one has no
    // effect, and the content follows the second pixel by pixel: 20 for 20.
    const float second = move(2, {600, 1100});
    EXPECT_GT(second, first + 50);
    EXPECT_EQ(move(1, {500, 960}), second);
    EXPECT_NEAR(move(2, {600, 1120}), second + 20, 0.01f);
}

TEST_F(UiScrollTest, AnotherScreenShowsTheSamePart) {
    ScrollView& view = MakeView();
    // 500 stay free above and below, so the view's height is that of the screen less 1000: 920 at
    // first, 3000 on the tallest screen and 1400 on the one between.
    view.GetRect().Fill({0, 500, 0, 500});
    for (const float position : {0.0f, 0.4f}) {
        view.SetVerticalPosition(position);
        const Vec2 place = view.content->AnchoredPosition();
        // Here the view is higher than the content of 2000 and the position can only read 1. The
        // one set before must be remembered all the same, since the next size has to show it
        // again.
        runtime.screen.Resize({1080, 4000});
        EXPECT_NEAR(view.NormalizedPosition().y, 1, 1e-5f);  // all of it fits
        runtime.screen.Resize({1080, 2400});
        EXPECT_NEAR(view.NormalizedPosition().y, position, 1e-5f);
        runtime.screen.Resize({1080, 1920});
        EXPECT_NEAR(view.content->AnchoredPosition().y, place.y, 0.01f);
    }
    // A content that has become shorter still fills the view.
    view.SetVerticalPosition(0);
    // The range shrinks from 1080 to 580. Kept where it was, the content would leave 500 of the
    // view empty at the bottom, so it has to move down to its new end.
    view.content->SetHeight(1500);
    EXPECT_NEAR(view.NormalizedPosition().y, 0, 1e-5f);
}

TEST_F(UiScrollTest, ASidewaysDragInAListTurnsThePageAroundIt) {
    SceneObject& canvas = Make(R"({ "Canvas": {}, "children": [ { "name": "Pager", "UiRect": { "fill": 0 },
        "ScrollView": { "content": "Pages", "horizontal": true, "vertical": false }, "children": [
            { "name": "Pages", "UiRect": { "anchor": "left", "pivot": "left", "size": [3000, 1000] }, "children": [
                { "name": "List", "UiRect": { "anchor": "left", "pivot": "left", "size": 900 }, "ScrollView": { "content": "Rows" },
                  "children": [ { "name": "Rows", "UiRect": { "anchor": "top", "pivot": "top", "size": [900, 3000] } } ] } ] } ] } ] })");
    const ScrollView& pager = *canvas.Find("Pager")->Get<ScrollView>();
    const ScrollView& list = *canvas.Find("Pager/Pages/List")->Get<ScrollView>();
    // The finger starts on the list and goes 300 sideways but only 20 up. The list scrolls
    // vertically and leaves the drag to the pager around it.
    Swipe({600, 960}, {300, 980}, 30);
    EXPECT_GT(pager.NormalizedPosition().x, 0.1f);
    EXPECT_EQ(list.NormalizedPosition().y, 1);
    runtime.RunFor(2);
    const float page = pager.NormalizedPosition().x;
    // The page has moved to the left, so the list is touched near the screen's left edge. 300 of
    // its range of 2100 bring it to about 0.86, and the pager must not move at all.
    Swipe({60, 860}, {80, 1160});
    EXPECT_LT(list.NormalizedPosition().y, 0.95f);
    EXPECT_EQ(pager.NormalizedPosition().x, page);
}

TEST_F(UiScrollTest, ItemsAreBroughtToTheMiddle) {
    ScrollView& view = MakeView();
    // Last lies 100 above the content's end, too near to reach the middle of the view. The
    // position is held at the end of the range, as it is for First at the other end.
    UIExtensions::ScrollToCenter(view, Item(view, "Last"));
    EXPECT_EQ(view.NormalizedPosition().y, 0);
    UIExtensions::ScrollToCenter(view, Item(view, "First"));
    EXPECT_EQ(view.NormalizedPosition().y, 1);

    UiRect& middle = *UiRect::Of(*view.content->Object().Find("First"));
    // 1000 below the top, less half the view's 400, are 600 of 1200 pixels, which gives 0.5.
    middle.SetAnchoredPosition({0, -1000});
    EXPECT_NEAR(UIExtensions::CalculateFocusedScrollPosition(view, middle).y, 0.5f, 1e-5f);
    UIExtensions::ScrollToCenterAnimated(view, middle);
    // The way from 1 to 0.5 takes about half a second, so halfway through it stands near 0.75.
    runtime.RunFor(0.25);
    EXPECT_NEAR(view.NormalizedPosition().y, 0.75f, 0.03f);
    runtime.RunFor(0.3);
    EXPECT_NEAR(view.NormalizedPosition().y, 0.5f, 1e-5f);
    EXPECT_FALSE(view.IsScrollingByItself());

    // A goal beyond the range ends at its edge.
    view.Start(UIExtensions::ScrollAnimatedTo(view, 1.5f));
    runtime.RunFor(1);
    EXPECT_NEAR(view.NormalizedPosition().y, 1, 1e-5f);
}

TEST_F(UiScrollTest, AnAnimatedScrollEndsWhateverComesBetween) {
    ScrollView& view = MakeView();
    UIExtensions::ScrollToCenterAnimated(view, Item(view, "Last"));
    runtime.RunFor(0.1);
    // The later animation replaces the earlier one. If both ran on, they would pull the content to
    // opposite ends.
    UIExtensions::ScrollToCenterAnimated(view, Item(view, "First"));
    runtime.RunFor(1);
    EXPECT_NEAR(view.NormalizedPosition().y, 1, 1e-5f);
    UIExtensions::ScrollToCenterAnimated(view, Item(view, "Last"));
    runtime.RunFor(0.1);
    // Carried past the goal's window by somebody else.
    view.ShowPosition({0, -0.02f});
    runtime.RunFor(1);
    EXPECT_FALSE(view.IsScrollingByItself());
    EXPECT_NEAR(view.NormalizedPosition().y, 0, 1e-5f);
    // A finger ends it.
    UIExtensions::ScrollToCenterAnimated(view, Item(view, "First"));
    runtime.RunFor(0.1);
    // The finger doesn't move, its coming down is enough to stop the animation.
    Swipe({540, 900}, {540, 900}, 1);
    const float stopped = view.NormalizedPosition().y;
    runtime.RunFor(1);
    EXPECT_EQ(view.NormalizedPosition().y, stopped);
}

// --- Thousands of rows

struct Rows : CellSource {
    int count = 10'000;
    SceneObject* odd;
    SceneObject* even;
    // The row each object was last filled with. A recycled object overwrites its entry, so the
    // size is the number of different objects ever used.
    std::map<SceneObject*, int> shown;
    // Done once, while the third row is filled in.
    std::function<void()> meanwhile;

    int GetNumberOfCells(const RecyclingList&) override { return count; }
    float GetCellViewSize(const RecyclingList&, int dataIndex) override { return dataIndex % 2 ? 50 : 150; }
    SceneObject& GetCellView(RecyclingList& list, int dataIndex, int) override {
        SceneObject& cell = list.TakeCell(dataIndex % 2 ? *odd : *even);
        shown[&cell] = dataIndex;
        // It is taken out before it is called, because it may make the list ask for the third row
        // again, which would otherwise call it without end.
        if (dataIndex == 2 && meanwhile) std::exchange(meanwhile, nullptr)();
        return cell;
    }
};

class UiListTest : public UiTest {
protected:
    // Makes the list without a source; a test sets that itself. The templates are written before
    // they are fetched, and the rows keep pointers to them.
    RecyclingList& MakeList() {
        SceneObject& canvas =
            Make(R"({ "Canvas": {}, "children": [ { "name": "List", "UiRect": { "size": [600, 800] },
            "ScrollView": { "content": "Rows" }, "RecyclingList": { "spacing": 10, "padding": [20, 30, 20, 40] },
            "children": [ { "name": "Rows", "UiRect": {} } ] } ] })");
        folder.Write("templates/Odd.json", R"({ "UiRect": {} })");
        folder.Write("templates/Even.json",
                     R"({ "UiRect": {}, "children": [ { "UiRect": { "fill": 5 } } ] })");
        rows.odd = &runtime.templates.Get("Odd");
        rows.even = &runtime.templates.Get("Even");
        return *canvas.Find("List")->Get<RecyclingList>();
    }

    Rows rows;
};

TEST_F(UiListTest, TenThousandRowsNeedTheObjectsOfOneView) {
    RecyclingList& list = MakeList();
    list.SetSource(&rows);

    const auto first = [&] { return list.FirstVisible(); };
    EXPECT_EQ(first(), 0);
    // The view's top is at 1360. Less the padding of 30 and the height of 150, row 0 begins at
    // 1180, and after 10 of spacing and 50 of height row 1 begins at 1120. The width is 600 less
    // 20 on either side.
    EXPECT_EQ(OnScreen(*list.CellAt(0)), (Area{260, 1180, 560, 150}));
    EXPECT_EQ(OnScreen(*list.CellAt(1)), (Area{260, 1120, 560, 50}));
    EXPECT_EQ(list.CellAt(9), nullptr);
    // Each of the 5000 pairs takes 150 + 10 + 50 + 10 = 220. The last row has no spacing after it,
    // and the padding adds 30 and 40.
    EXPECT_EQ(list.Scroller().content->Size().y, 5000 * 220 - 10 + 70);

    // All the way down, with never more objects than fit the view.
    list.JumpTo(9999, 1, 2);
    EXPECT_TRUE(list.IsJumping());
    int seenBefore = 0;
    for (int i = 0; i < 130; ++i) {
        runtime.RunFrame();
        EXPECT_GE(first(), seenBefore);
        seenBefore = first();
        // Goes through the visible rows until there is no cell. An object that was reused without
        // being filled in again would still carry its old row.
        for (int row = first(); SceneObject* cell = list.CellAt(row); ++row) EXPECT_EQ(rows.shown[cell], row);
    }
    EXPECT_FALSE(list.IsJumping());
    EXPECT_LE(rows.shown.size(), 12u);
    // Row 9999 sits on the view's bottom edge at 560, with the padding of 40 out of sight below
    // it.
    EXPECT_EQ(OnScreen(*list.CellAt(9999)), (Area{260, 560, 560, 50}));

    // Row 500 is centred: 885 and half of 150 make 960, the middle of the screen.
    list.JumpTo(500, 0.5f);
    EXPECT_EQ(OnScreen(*list.CellAt(500)), (Area{260, 885, 560, 150}));
    rows.count = 3;
    // Three rows need just 440 of the 800, so the list has to return from row 500 to its top.
    list.Refresh();
    EXPECT_EQ(first(), 0);
    EXPECT_EQ(OnScreen(*list.CellAt(0)), (Area{260, 1180, 560, 150}));
    rows.count = 0;
    list.Reload();
    EXPECT_EQ(list.CellAt(0), nullptr);
    // The objects stay below the content for later use and are merely inactive.
    for (const auto& row : list.Scroller().content->Object().Children()) EXPECT_FALSE(row->IsActive());
}

TEST_F(UiListTest, WhoeverFillsInARowMayChangeTheList) {
    RecyclingList& list = MakeList();
    // What is done to the list from within its own call for row 2, and the rows that must be
    // visible afterwards. All cases use the same list, so each also shows that the one before left
    // it usable, above all the last one, which follows an exception.
    const struct {
        std::function<void()> change;
        std::vector<int> seen;
    } cases[] = {
        {[&] { list.Refresh(); }, {0, 1, 2, 3, 4, 5, 6}},
        {[&] { rows.count = 2, list.Refresh(); }, {0, 1}},
        {[&] { list.Reload(1); }, {32, 33, 34, 35, 36, 37, 38, 39}},
        {[&] { list.JumpTo(20, 0.5f); }, {16, 17, 18, 19, 20, 21, 22, 23, 24}},
        {[&] { list.SetSource(nullptr); }, {}},
        {[] { throw std::runtime_error("a row fails"); }, {0, 1}},
        {nullptr, {0, 1, 2, 3, 4, 5, 6}},
    };
    for (const auto& [change, expected] : cases) {
        rows.count = 40;
        rows.meanwhile = change;
        try {
            // Setting the source has to begin at the top again, even after a jump to the end, or
            // row 2 would not be filled in and the change would not happen.
            list.SetSource(&rows);
        } catch (const std::runtime_error&) {
        }
        std::vector<int> seen;
        for (const auto& row : list.Scroller().content->Object().Children()) {
            if (row->IsActive()) seen.push_back(rows.shown[row.get()]);
        }
        std::ranges::sort(seen);
        EXPECT_EQ(seen, expected);
    }
}

}  // namespace
}  // namespace Engine
