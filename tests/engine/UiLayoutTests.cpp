/*
 * Checks where the interface puts its rectangles: anchors on screens of several shapes, groups
 * that arrange their children, and texts that ask for room. A test builds objects from JSON,
 * changes the screen, a child or a text, and compares what OnScreen gives in pixels, as left,
 * bottom, width and height. Most layout is expected to be up to date as soon as it is read, so
 * frames are run mainly where something is destroyed or a camera is followed. Many expected
 * numbers can be worked out from the data by hand, at one pixel a unit on a screen of 1080 by
 * 1920.
 */
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutGroup.h"
#include "tests/engine/UiTest.h"

namespace Engine {
namespace {

class UiLayoutTest : public UiTest {};

TEST_F(UiLayoutTest, AScreenKeepsItsEdgesAndItsMiddleOnEveryDevice) {
    // An anchor says which place of the parent "at" is measured from. Meter: 1920 - 120 - 210 / 2
    // = 1695 from below. Bar's anchor spans the whole width, so its size is a difference: 1080 -
    // 48 = 1032. The margins of "fill" run left, top, right, bottom, and Well is 1000 - 150 - 60 =
    // 790 high.
    SceneObject& screen = Make(R"({ "Canvas": {}, "children": [
        { "name": "Meter", "UiRect": { "anchor": "top", "at": [0, -120], "size": [940, 210] } },
        { "name": "Bar", "UiRect": { "anchor": [0, 0, 1, 0], "at": [0, 86], "size": [-48, 172] } },
        { "name": "Dialog", "UiRect": { "size": [800, 1000] }, "children": [
            { "name": "Close", "UiRect": { "anchor": "top right", "at": [-20, -10], "size": 112 } },
            { "name": "Well", "UiRect": { "fill": [46, 150, 46, 60] } } ] } ] })");
    // The canvas takes the smaller of width / 1080 and height / 1920 as its scale. The taller
    // phone stays at 1 and gains height; the tablet gets 2048 / 1920 = 1.067, so 940 units become
    // 1003 pixels after rounding.
    const struct {
        Vec2 size;
        Area meter, bar, dialog, close, well;
    } screens[] = {
        {{1080, 1920},
         {70, 1695, 940, 210},
         {24, 0, 1032, 172},
         {140, 460, 800, 1000},
         {864, 1394, 112, 112},
         {186, 520, 708, 790}},
        {{1080, 2400},
         {70, 2175, 940, 210},
         {24, 0, 1032, 172},
         {140, 700, 800, 1000},
         {864, 1634, 112, 112},
         {186, 760, 708, 790}},
        // A tablet: 1440 units wide.
        {{1536, 2048},
         {267, 1808, 1003, 224},
         {26, 0, 1485, 183},
         {341, 491, 853, 1067},
         {1114, 1487, 119, 119},
         {390, 555, 755, 843}},
    };
    for (const auto& expected : screens) {
        runtime.screen.Resize(expected.size);
        EXPECT_EQ(OnScreen(screen, "Meter"), expected.meter);
        EXPECT_EQ(OnScreen(screen, "Bar"), expected.bar);
        EXPECT_EQ(OnScreen(screen, "Dialog"), expected.dialog);
        EXPECT_EQ(OnScreen(screen, "Dialog/Close"), expected.close);
        EXPECT_EQ(OnScreen(screen, "Dialog/Well"), expected.well);
    }
}

TEST_F(UiLayoutTest, GroupsFollowTheirChildrenAndNobodyElseMoves) {
    SceneObject& screen = Make(R"({ "Canvas": {}, "children": [
        { "name": "List", "UiRect": { "anchor": "bottom left", "pivot": "bottom left", "at": [10, 20], "size": [300, "content"] },
          "VerticalGroup": { "spacing": 10, "padding": [5, 6, 5, 7], "stretch": true },
          "children": [
            { "name": "A", "UiRect": { "size": [50, 40] } },
            { "name": "Row", "UiRect": {}, "HorizontalGroup": { "spacing": 4 }, "children": [
                { "name": "Icon", "UiRect": {}, "Image": { "sprite": "picture" } },
                { "name": "Rest", "UiRect": { "size": [20, 30], "share": 1 } } ] },
            { "name": "Hidden", "active": false, "UiRect": { "size": [50, 100] } },
            { "name": "Badge", "UiRect": { "anchor": "top right", "size": 10, "free": true } } ] } ] })");
    // Padding runs left, top, right, bottom, so the height is 6 + 40 + 10 + 60 + 7 = 123, with the
    // picture of 80 by 60 giving the row its height. Hidden takes no room, and neither does Badge,
    // which is "free" and hangs on the corner by its anchor.
    EXPECT_EQ(OnScreen(screen, "List"), (Area{10, 20, 300, 123}));
    EXPECT_EQ(OnScreen(screen, "List/A"), (Area{15, 97, 290, 40}));
    EXPECT_EQ(OnScreen(screen, "List/Row/Icon"), (Area{15, 27, 80, 60}));
    // Rest has a share and takes what the row has left: 290 - 80 - 4 = 206. It keeps its height of
    // 30 and stands in the middle of the 60.
    EXPECT_EQ(OnScreen(screen, "List/Row/Rest"), (Area{99, 42, 206, 30}));
    EXPECT_EQ(OnScreen(screen, "List/Badge"), (Area{305, 138, 10, 10}));

    screen.Find("List/Hidden")->SetActive(true);
    // Once shown, the child adds its 100 and a spacing of 10. The list grows upwards from its
    // lower left pivot, and the row above the new child rises by 110.
    EXPECT_EQ(OnScreen(screen, "List"), (Area{10, 20, 300, 233}));
    EXPECT_EQ(OnScreen(screen, "List/Row/Icon"), (Area{15, 137, 80, 60}));
    screen.Find("List/Hidden")->SetSiblingIndex(0);
    // With Hidden moved to the top, A is again right above the row: 20 + 7 + 60 + 10 = 97.
    EXPECT_EQ(OnScreen(screen, "List/A"), (Area{15, 97, 290, 40}));
    UiRect::Of(*screen.Find("List/A"))->SetHeight(50);
    screen.Find("List/Hidden")->Destroy();
    // Destroy takes effect with the frame, and only then does the list close the gap.
    runtime.RunFrame();
    EXPECT_EQ(OnScreen(screen, "List"), (Area{10, 20, 300, 133}));
    EXPECT_EQ(OnScreen(screen, "List/A"), (Area{15, 97, 290, 50}));
}

TEST_F(UiLayoutTest, WhatIsHiddenAndShownAgainWhileItsPageIsAwayHasItsRoom) {
    SceneObject& screen = Make(R"({ "Canvas": {}, "children": [
        { "name": "Row", "UiRect": { "anchor": "bottom left", "pivot": "bottom left", "size": [240, 60] }, "HorizontalGroup": {}, "children": [
            { "name": "Amount", "UiRect": { "size": [100, 60] } },
            { "name": "Icon", "UiRect": { "size": [80, 60] } } ] } ] })");
    SceneObject& amount = *screen.Find("Row/Amount");
    UiRect& row = *UiRect::Of(*screen.Find("Row"));
    screen.SetActive(false);
    amount.SetActive(false);
    row.SetWidth(300);
    // Reading the size lays the row out while its page is away and Amount is hidden. Showing
    // Amount afterwards must still count as a change, or the row would come back with this
    // outdated arrangement.
    EXPECT_EQ(row.Size().x, 300) << "it is laid out before it is back";
    amount.SetActive(true);
    screen.SetActive(true);
    // The two children are 180 wide together and stand in the middle of 300, so they begin at 60
    // and 160. Without Amount the Icon begins at (300 - 80) / 2 = 110.
    EXPECT_EQ(OnScreen(screen, "Row/Amount")[0], 60);
    EXPECT_EQ(OnScreen(screen, "Row/Icon")[0], 160);

    screen.SetActive(false);
    amount.Destroy();
    runtime.RunFrame();
    screen.SetActive(true);
    EXPECT_EQ(OnScreen(screen, "Row/Icon")[0], 110) << "nobody needs that room any more";
}

TEST_F(UiLayoutTest, TextsGiveWayInARowThatIsTooNarrow) {
    SceneObject& screen = Make(R"({ "Canvas": {}, "children": [
        { "name": "Row", "UiRect": { "anchor": "bottom left", "pivot": "bottom left", "size": [240, 60] }, "HorizontalGroup": { "spacing": 10 }, "children": [
            { "name": "Long", "UiRect": { "size": ["content", 60] }, "Label": { "text": "Weiterspielen", "style": { "wrap": false } } },
            { "name": "Icon", "UiRect": { "size": [80, 60] }, "Image": { "sprite": "picture" } },
            { "name": "Price", "UiRect": { "size": ["content", 60] }, "Label": { "text": "1.320", "style": { "wrap": false } } } ] } ] })");
    // The picture keeps its 80, and two spacings take 20, which leaves 140 of the 240 for both
    // texts.
    EXPECT_EQ(OnScreen(screen, "Row/Icon")[2], 80);
    const Area price = OnScreen(screen, "Row/Price");
    // The last child ends at the row's edge, so the texts gave up just as much as was missing.
    EXPECT_NEAR(price[0] + price[2], 240, 1);
    EXPECT_GT(OnScreen(screen, "Row/Long")[2], price[2]);
    const auto glyphs = screen.Find("Row/Long")->Get<Label>()->Layout().Glyphs();
    constexpr int marginOfLetters = 5;
    // The letters themselves have to be drawn narrower, not only their rectangle, as the text may
    // not wrap. The 5 units allow for the edges of the glyph areas.
    EXPECT_LT(glyphs.back().area.Right() - glyphs.front().area.x,
              OnScreen(screen, "Row/Long")[2] + marginOfLetters);
}

TEST_F(UiLayoutTest, TextsTakeTheRoomThatTheyNeed) {
    SceneObject& screen = Make(R"({ "Canvas": {}, "children": [
        { "name": "Column", "UiRect": { "anchor": "top left", "pivot": "top left", "size": [300, "content"] },
          "VerticalGroup": { "stretch": true }, "children": [
            { "name": "Line", "UiRect": {}, "Label": { "text": "Short", "style": { "wrapsFirst": true, "align": "Left" } } },
            { "name": "Below", "UiRect": { "size": [10, 10] } } ] },
        { "name": "Word", "UiRect": { "size": "content", "least": [0, 90] }, "Label": { "text": "Short" } } ] })");
    Label& line = *screen.Find("Column/Line")->Get<Label>();
    const int oneLine = OnScreen(screen, "Column/Line")[3];
    EXPECT_GT(oneLine, 30);
    EXPECT_LT(oneLine, 70);
    EXPECT_GT(OnScreen(screen, "Word")[2], 60);
    // The height the text needs is less than 90, so "least" decides; the width has a least of 0
    // and follows the text.
    EXPECT_EQ(OnScreen(screen, "Word")[3], 90);
    line.SetText("A sentence that takes several lines, as it has to fit the column");
    EXPECT_GT(OnScreen(screen, "Column/Line")[3], 3 * oneLine);
    // Below is 10 high and its upper edge meets the lower edge of Line: the column has moved it
    // down by as much as the text grew.
    EXPECT_EQ(OnScreen(screen, "Column/Below")[1] + 10, OnScreen(screen, "Column/Line")[1]);

    // Where people read from the right, texts begin there.
    const float left = line.Layout().Glyphs().front().area.x;
    // Glyphs are placed from the middle of the label, so the left edge of a column 300 wide is at
    // -150.
    EXPECT_NEAR(left, -150, 5);
    runtime.textStyles.isRightToLeft = true;
    // The text is set again after the switch so that it is laid out anew. Its first letter is then
    // in the right half, although the style says "Left".
    line.SetText("Short");
    EXPECT_GT(line.Layout().Glyphs().front().area.x, 0);
}

TEST_F(UiLayoutTest, AGridFillsItsColumnsFromTheUpperLeft) {
    SceneObject& grid = Make(R"({ "UiRect": { "size": [320, "content"] },
        "GridGroup": { "columns": 3, "cell": [0, 50], "spacing": [10, 20] } })");
    std::vector<SceneObject*> cells;
    for (int i = 0; i < 4; ++i) cells.push_back(&Make(R"({ "UiRect": {} })", &grid));
    // A cell width of 0 shares out the columns' room: (320 - 2 * 10) / 3 = 100. Four cells in
    // three columns need two rows, so the height is 2 * 50 + 20 = 120.
    EXPECT_EQ(UiRect::Of(grid)->Size(), (Vec2{320, 120}));
    EXPECT_EQ(UiRect::Of(*cells[0])->Size(), (Vec2{100, 50}));
    // Places are measured from the middle of the grid. The third cell ends the upper row at 160 -
    // 50 = 110 and 60 - 25 = 35; the fourth begins the next row, 50 + 20 = 70 lower.
    EXPECT_EQ(cells[2]->LocalPosition(), Vec3(110, 35));
    EXPECT_EQ(cells[3]->LocalPosition(), Vec3(-110, -35));
}

TEST_F(UiLayoutTest, MovingTheObjectMovesTheRectangleAndKeepsItsDistanceFromTheAnchor) {
    SceneObject& screen = Make(R"({ "Canvas": {}, "children": [
        { "name": "Counter", "UiRect": { "anchor": "top left", "at": [100, -50], "size": 40 } } ] })");
    SceneObject& counter = *screen.Find("Counter");
    UiRect& rect = *UiRect::Of(counter);
    counter.SetLocalPosition(counter.LocalPosition() + Vec3(7, 3));
    // The move is taken over into the distance from the anchor, 100 + 7 and -50 + 3. Without that,
    // the layout after Resize would put the counter back where data had it.
    EXPECT_EQ(rect.AnchoredPosition(), (Vec2{107, -47}));
    runtime.screen.Resize({1080, 2400});
    EXPECT_EQ(rect.AnchoredPosition(), (Vec2{107, -47}));
    EXPECT_EQ(OnScreen(counter), (Area{87, 2333, 40, 40}));
    // What is taken elsewhere keeps its place in the world until someone lays it out there.
    SceneObject& other =
        Make(R"({ "Canvas": {}, "children": [ { "name": "Box", "UiRect": { "size": 500 } } ] })");
    counter.SetParent(other.Find("Box"));
    EXPECT_EQ(OnScreen(counter), (Area{87, 2333, 40, 40}));
    rect.SetAnchoredPosition({20, -20});
    // From here on the anchor is Box's upper left corner, at (290, 1450) on this screen. Add (20,
    // -20) and subtract half the size of 40 to get (290, 1410).
    EXPECT_EQ(OnScreen(counter), (Area{290, 1410, 40, 40}));
}

TEST_F(UiLayoutTest, ACanvasLiesBeforeTheCameraSoThatPlacesCanBeCompared) {
    SceneObject& screen = Make(R"({ "Canvas": {}, "children": [
        { "name": "Counter", "UiRect": { "anchor": "top", "at": [0, -60], "size": 40 } } ] })");
    SceneObject& eye = runtime.world.Create("Camera");
    eye.SetPosition({3, 2, -10});
    eye.Add<Camera>();
    runtime.RunFrame();
    const Vec3 place = screen.Find("Counter")->Position();
    EXPECT_NEAR(place.x, 3, 1e-4);
    // The counter is 960 - 60 = 900 units above the middle of the canvas, and 100 units are one in
    // the world, hence 9 above the camera. Its place on the screen is the same as without a
    // camera.
    EXPECT_NEAR(place.y, 2 + 9, 1e-4);
    EXPECT_EQ(OnScreen(screen, "Counter"), (Area{520, 1840, 40, 40}));
}

TEST_F(UiLayoutTest, TheSafeAreaAndTheScalersFollowTheScreen) {
    SceneObject& screen = Make(R"({ "Canvas": {}, "CanvasScaler": { "weight": 1 }, "children": [
        { "name": "Safe", "UiRect": {}, "SafeArea": {} } ] })");
    // The second value is the part of the screen that is free to use, in pixels. Safe has to match
    // it in pixels too, whatever the scale of the canvas.
    runtime.screen.Resize({1080, 2400}, {0, 60, 1080, 2240});
    EXPECT_EQ(OnScreen(screen, "Safe"), (Area{0, 60, 1080, 2240}));
    // Weight 1 holds the height at 1920 units: the scale is 2400 / 1920 = 1.25 and the width 1080
    // / 1.25 = 864. Weight 0 holds the width at 1080 instead.
    EXPECT_EQ(UiRect::Of(screen)->Size(), (Vec2{864, 1920}));
    screen.Get<CanvasScaler>()->SetWeight(0);
    EXPECT_EQ(UiRect::Of(screen)->Size(), (Vec2{1080, 2400}));
}

TEST_F(UiLayoutTest, FaultsInDataAreNamed) {
    const std::pair<const char*, const char*> faults[] = {
        {R"({ "UiRect": { "width": 5 } })", "UiRect.width: nothing of this name exists"},
        {R"({ "UiRect": { "anchor": "middle" } })",
         "UiRect.anchor: a place belongs here: \"center\", \"top left\", ..., or [x, y]"},
        {R"({ "Image": {}, "UiRect": {} })", "UiRect: this belongs before the object's other components"},
    };
    // Check returns the fault as text, beginning with the template and the path to the faulty
    // entry. The last case shows that the order of the keys in an object matters: UiRect has to
    // stand before Image.
    for (const auto& [text, fault] : faults) {
        folder.Write("templates/Bad.json", text);
        EXPECT_EQ(runtime.templates.Check("templates/Bad"), std::string("templates/Bad.") + fault);
    }
}

}  // namespace
}  // namespace Engine
