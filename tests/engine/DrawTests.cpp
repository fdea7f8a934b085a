/*
 * Checks what ends up in a draw list: the order of pictures, where the camera puts them, how they
 * are cut and stretched, and how they are gathered in batches and sheets. The fixture registers
 * two square sprites and makes objects that show them. Each picture gets its own red, so that the
 * stage's order can be read back from the colours of the vertices. Some tests go through the
 * stage, the others fill the list themselves, which has to begin with the screen's size.
 */
#include <gtest/gtest.h>

#include "engine/core/Journal.h"
#include "engine/draw/GroupSheets.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/frame/Runtime.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"

namespace Engine {
namespace {

Sprite Square(float size, float border = 0) {
    Sprite sprite;
    sprite.texture = {0, 0, 1, 1};
    sprite.size = {size, size};
    sprite.trimmed = {0, 0, size, size};
    sprite.left = sprite.top = sprite.right = sprite.bottom = border;
    return sprite;
}

class DrawTest : public testing::Test {
protected:
    DrawTest() {
        Journal::Instance().SetEcho(false);
        runtime.sprites.Put("square", Square(100));
        runtime.sprites.Put("panel", Square(60, 20));
        Journal::Instance().Reset();
    }

    SpriteRenderer& Show(float red, int layer = 0, int order = 0, float z = 0,
                         SceneObject* parent = nullptr) {
        SceneObject& object = parent ? parent->AddChild("Picture") : runtime.world.Create("Picture");
        object.SetLocalPosition({0, 0, z});
        auto& picture = object.Add<SpriteRenderer>();
        picture.sprite = "square";
        picture.layer = layer;
        picture.order = order;
        // Vertices store colours in bytes, so red / 255 comes back as the same whole number.
        picture.color = {red / 255, 0, 0};
        return picture;
    }
    const DrawList& Draw() {
        list.Begin(runtime.screen.Size());
        runtime.stage.Draw(list);
        return list;
    }
    // The reds of what is seen, from the lowest to the topmost.
    std::vector<int> Reds() {
        std::vector<int> reds;
        const auto& vertices = Draw().Vertices();
        // A plain picture has four vertices, all of its colour, so the first of each four is
        // enough.
        for (std::size_t i = 0; i < vertices.size(); i += 4) reds.push_back(vertices[i].color[0]);
        return reds;
    }

    Runtime runtime{{Clock::Source::Hand, {}}};
    DrawList list;
};

TEST_F(DrawTest, LayerThenOrderThenNearnessThenArrivalDecideWhatLiesOnTop) {
    Show(7, 1, -5);
    Show(6, 0, 3);
    // The smaller z is the nearer one, so this covers the picture at 0, which covers those at 2.
    Show(4, 0, -1, -2);
    Show(3, 0, -1);
    SpriteRenderer& late = Show(1, 0, -1, 2);
    Show(2, 0, -1, 2);
    EXPECT_EQ(Reds(), (std::vector{1, 2, 3, 4, 6, 7}));
    late.Object().SetActive(false);
    // Going and coming back doesn't count as a new arrival: the picture stays below the one that
    // came after it.
    late.Object().SetActive(true);
    EXPECT_EQ(Reds(), (std::vector{1, 2, 3, 4, 6, 7}));
    // Its order now beats the 3 of picture 6, but not the higher layer of picture 7.
    late.order = 9;
    EXPECT_EQ(Reds(), (std::vector{2, 3, 4, 6, 1, 7}));
}

TEST_F(DrawTest, AGroupKeepsItsPicturesTogetherWhereverTheyMove) {
    SceneObject& piece = runtime.world.Create("Piece");
    piece.Add<SortingGroup>().order = 5;
    SpriteRenderer& inside = Show(2, 0, 100, 0, &piece);
    Show(1, 0, -100, 0, &piece);
    Show(6, 0, 6);
    Show(4, 0, 4);
    // The orders 100 and -100 count only inside the group, which stands as a whole at 5, between 4
    // and 6.
    EXPECT_EQ(Reds(), (std::vector{4, 1, 2, 6}));
    inside.Object().SetParent(nullptr);
    // Out of the group, order 100 counts against everything and puts picture 2 on top.
    EXPECT_EQ(Reds(), (std::vector{4, 1, 6, 2}));
    piece.Get<SortingGroup>()->SetEnabled(false);
    // With the group switched off, picture 1 falls back on its own order of -100.
    EXPECT_EQ(Reds(), (std::vector{1, 4, 6, 2}));
}

TEST_F(DrawTest, ACanvasShowsWhateverLiesBelowItInTheOrderOfTheTree) {
    SceneObject& canvas = runtime.world.Create("Canvas");
    canvas.Add<Canvas>();
    const auto addImage = [&](float red) {
        auto& image = canvas.AddChild("Image").Add<Image>();
        image.SetSprite("square");
        image.SetColor({red / 255, 0, 0});
    };
    addImage(1);
    SceneObject& group = canvas.AddChild("Group");
    group.Add<CanvasGroup>().alpha = 0.5f;
    Show(2, 0, 1000, 0, &group);
    addImage(3);
    Show(4, 99, 0);
    // Layer 99 doesn't lift a picture above the canvas, and order 1000 doesn't lift one above its
    // next sibling in the tree.
    EXPECT_EQ(Reds(), (std::vector{4, 1, 2, 3}));
    // Vertex 8 is the first of the third picture, the one in the group: half of 255 is 127.5,
    // rounded up to 128.
    EXPECT_EQ(list.Vertices()[8].color[3], 128);
}

TEST_F(DrawTest, TheCameraPutsTheWorldOnAnyScreen) {
    SceneObject& eye = runtime.world.Create("Camera");
    eye.SetPosition({1, 2, -10});
    const Camera& camera = eye.Add<Camera>();
    SpriteRenderer& picture = Show(1);
    picture.Object().SetPosition({2, 2});
    picture.flipX = true;
    // A unit is 100 pixels on a screen 1080 wide. The picture stands one unit to the right of the
    // camera, so its middle is at 540 + 100 = 640 and its sides are at 590 and 690. A taller
    // screen only moves the middle up, while half the width halves the sizes.
    const struct {
        Vec2 screen;
        float left, right, bottom, top;
    } cases[] = {{{1080, 1920}, 590, 690, 910, 1010},
                 {{1080, 2400}, 590, 690, 1150, 1250},
                 {{540, 960}, 295, 345, 455, 505}};
    for (const auto& at : cases) {
        runtime.screen.Resize(at.screen);
        const auto& corners = Draw().Vertices();
        ASSERT_EQ(corners.size(), 4u);
        EXPECT_FLOAT_EQ(corners[0].x, at.right);  // mirrored
        EXPECT_FLOAT_EQ(corners[2].x, at.left);
        EXPECT_FLOAT_EQ(corners[0].y, at.bottom);
        EXPECT_FLOAT_EQ(corners[1].y, at.top);
        // The way back: the left top corner is half a unit from the picture's middle at (2, 2),
        // mirrored or not.
        EXPECT_NEAR(camera.ScreenToWorld({at.left, at.top}).x, 1.5f, 1e-4f);
        EXPECT_NEAR(camera.ScreenToWorld({at.left, at.top}).y, 2.5f, 1e-4f);
    }
}

TEST_F(DrawTest, BordersKeepTheirSizeAndShareWhatRoomThereIs) {
    // Where the picture's lines fall along x, and where on the page.
    const auto lines = [&](float width, const char* name, float height = 60) {
        list.Begin({1000, 1000});
        list.AddSliced({}, {300, 100, width, height}, runtime.sprites.Get(name), {});
        std::vector<std::pair<int, int>> found;
        for (const auto& vertex : list.Vertices())
            found.emplace_back(std::lround(vertex.x), std::lround(vertex.u * 60));
        // Neighbouring pieces share their lines, and unique only drops equal entries that lie next
        // to each other.
        std::ranges::sort(found);
        found.erase(std::unique(found.begin(), found.end()), found.end());
        return found;
    };
    using Lines = std::vector<std::pair<int, int>>;
    EXPECT_EQ(lines(200, "panel"), (Lines{{300, 0}, {320, 20}, {480, 40}, {500, 60}}));
    // Two borders of 20 don't fit into a width of 20, so each gets 10 and the middle shrinks to
    // nothing.
    EXPECT_EQ(lines(20, "panel"), (Lines{{300, 0}, {310, 20}, {310, 40}, {320, 60}}));
    // A negative width runs to the left from 300 and mirrors the picture, yet the borders keep
    // their 20.
    EXPECT_EQ(lines(-200, "panel"), (Lines{{100, 60}, {120, 40}, {280, 20}, {300, 0}}));

    Sprite bar = Square(60, 20);
    bar.top = bar.bottom = 0;
    runtime.sprites.Put("bar", bar);
    // Without borders above and below, the ends are scaled with the height: 30 of 60 is half, so
    // 20 becomes 10.
    EXPECT_EQ(lines(200, "bar", 30), (Lines{{300, 0}, {310, 20}, {490, 40}, {500, 60}}));
}

TEST_F(DrawTest, OnlyAnotherClipOrMaskBreaksABatch) {
    const Sprite& square = runtime.sprites.Get("square");
    list.Begin({1000, 1000});
    list.AddPicture({}, {0, 0, 100, 100}, square, {});
    list.AddPicture({}, {0, 0, 100, 100}, square, {{1, 1, 1}, true});
    // Neither this one, which is fully transparent, nor the next, which lies off the screen, adds
    // any vertices; the first batch keeps the 8 of the two pictures before.
    list.AddPicture({}, {0, 0, 100, 100}, square, {{1, 1, 1, 0}});
    list.AddPicture({}, {2000, 0, 100, 100}, square, {});
    list.PushClip({50, 50, 500, 500});
    // A clip inside another is cut to what they share, here the square from 50 to 100.
    list.PushClip({0, 0, 100, 100});
    list.AddPicture({}, {0, 0, 100, 100}, square, {});
    list.PopClip();
    list.PopClip();
    list.SetMask({DrawList::Mask::Mode::Inside, 64});
    list.AddPicture({}, {0, 0, 100, 100}, square, {});
    ASSERT_EQ(list.Batches().size(), 3u);
    EXPECT_EQ(list.Batches()[0].vertexCount, 8u);
    EXPECT_EQ(list.Batches()[1].clip, (Rect{50, 50, 50, 50}));
    EXPECT_EQ(list.Batches()[2].clip, (Rect{0, 0, 1000, 1000}));
}

TEST_F(DrawTest, MasksThatNeedTheScreenAreReportedInAGroup) {
    list.Begin({1000, 1000});
    ASSERT_TRUE(list.BeginGroup({0, 0, 100, 100}));
    list.SetMask({DrawList::Mask::Mode::Inside, 64});
    list.AddPicture({}, {0, 0, 100, 100}, runtime.sprites.Get("square"), {});
    EXPECT_EQ(Journal::Instance().TakeNew().size(), 1u);
}

TEST_F(DrawTest, ManyFacesAreDrawnOnOneSheet) {
    list.Begin({1000, 1000});
    for (int i = 0; i < 50; ++i) {
        // Each odd step lands on half a pixel. The groups are 100 high and only 19.5 apart, so
        // they overlap on the screen and still have to find their own places on the one sheet.
        ASSERT_TRUE(list.BeginGroup({20, 19.5f * static_cast<float>(i), 100, 100}));
        list.EndGroup();
    }
    GroupSheets sheets;
    sheets.Make(list);
    EXPECT_EQ(sheets.Count(), 2u) << "the screen is one";
}

TEST_F(DrawTest, AnUnknownPictureIsReportedOnceAndSeen) {
    SpriteRenderer& picture = Show(255);
    picture.sprite = "nobody/drew-this";
    Draw();
    // Something is drawn in place of the unknown picture, in both rounds, but only the first
    // writes to the journal.
    EXPECT_EQ(Draw().Vertices().size(), 4u);
    EXPECT_EQ(Journal::Instance().TakeNew().size(), 1u);
}

}  // namespace
}  // namespace Engine
