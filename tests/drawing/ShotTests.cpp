/*
 * Draws scenes and draw lists with the real renderer and compares pixels, covering blending,
 * masks, groups, sprites added while running, and bodies seen by a perspective camera. The fixture
 * writes its own sprite pages to a test folder, with halves of different opacity, so that one
 * picture shows both the plain and the blended case. Tests place pictures by column and row, take
 * a shot and read pixels at the matching spots. Expected values follow from the colours and
 * opacities and allow for a little rounding.
 */
#include <gtest/gtest.h>

#include "engine/app/Shot.h"
#include "engine/data/ReadData.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/PerspectiveCamera.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/frame/Runtime.h"
#include "tests/support/TestFolder.h"

namespace Engine {
namespace {

using Mode = DrawList::Mask::Mode;
using Rgb = std::array<int, 3>;

// Draws for real.
class ShotTest : public testing::Test {
protected:
    // The runtime is a member and already built when the files are written here. This works as
    // long as it doesn't read the sprites before a test first asks for them.
    void SetUp() override {
        // Ten pages, more than are looked at in one call: each is white, but half transparent in its upper
        // half.
        Picture page(8, 8);
        std::ranges::fill(page.pixels, 255);
        for (int x = 0; x < 8; ++x) {
            // Rows count from the top, so 0 to 3 are the upper half. Only the alpha changes; 128
            // of 255 is about one half.
            for (int y = 0; y < 4; ++y) page.At(x, y)[3] = 128;
        }
        Json list = {{"pages", Json::array()}, {"pageSizes", Json::array()}, {"sprites", Json::object()}};
        for (int i = 0; i < 10; ++i) {
            const std::string name = "page" + std::to_string(i) + ".png";
            ASSERT_TRUE(page.WritePng(folder.path / name));
            list["pages"].push_back(name);
            list["pageSizes"].push_back({8, 8});
            // The scale is page pixels to picture pixels: 8 shown as 100.
            list["sprites"][std::to_string(i)] = {
                {"page", i}, {"at", {0, 0, 8, 8}}, {"scale", 0.08}, {"size", {100, 100}}, {"offset", {0, 0}}};
        }
        folder.Write("sprites.json", list.dump());
    }
    // Pictures of 100 pixels side by side, counted from the lower left.
    SpriteRenderer& Show(int x, int y, Color color, const std::string& sprite = "0") {
        SceneObject& object = runtime.world.Create("Picture");
        // A unit is 100 pixels and the origin is the middle of the screen. Columns 0 to 9
        // therefore lie at -4.5 to 4.5, which puts ten pictures evenly around it.
        object.SetPosition({static_cast<float>(x) - 4.5f, static_cast<float>(y)});
        auto& picture = object.Add<SpriteRenderer>();
        picture.sprite = sprite;
        picture.color = color;
        return picture;
    }
    // In the lower, opaque half of a picture, or in the upper one.
    static Rgb At(const Picture& screen, int x, int y, bool upperHalf = false) {
        // The reverse of what Show does: column 0 has its middle at 540 - 450 = 90, and row 0 at
        // 960. Rows of the screen count downwards, hence the minus. 25 pixels up or down is the
        // middle of a half.
        const std::uint8_t* pixel = screen.At(90 + x * 100, 960 - y * 100 + (upperHalf ? -25 : 25));
        return {pixel[0], pixel[1], pixel[2]};
    }

    TestFolder folder;
    Runtime runtime{{Clock::Source::Hand, {folder.path}}};
    Shot shot;
};

TEST_F(ShotTest, PixelsShowWhatTheSceneSays) {
    for (int i = 0; i < 10; ++i) Show(i, 0, {0, 1, 0}, std::to_string(i));
    Show(0, 1, {1, 0, 0});
    Show(0, 1, {0, 0, 1, 0.5f});
    Show(1, 1, {0.4f, 0, 0});
    Show(1, 1, {0.4f, 0.2f, 0}).additive = true;
    // Column 2 gets a mask with green inside and blue outside, so blue must not appear although it
    // is added last. Column 3 asks for the inside of a mask that was never applied there and stays
    // black. In column 4 the mask has a colour with no opacity, and it has to work all the same.
    Show(2, 1, {1, 0, 0}).mask = {Mode::Apply, 64};
    Show(2, 1, {0, 1, 0}).mask = {Mode::Inside, 64};
    Show(3, 1, {0, 1, 0}).mask = {Mode::Inside, 64};
    Show(2, 1, {0, 0, 1}).mask = {Mode::Outside, 64};
    Show(4, 1, {1, 1, 1, 0}).mask = {Mode::Apply, 32};
    Show(4, 1, {0, 0, 1}).mask = {Mode::Inside, 32};

    // The pixels read below go far beyond 300, so a shot has to have a size of its own, and has to
    // give the screen its size back.
    runtime.screen.Resize({300, 300});
    const Picture picture = shot.Take();
    EXPECT_EQ(runtime.screen.Size(), Vec2(300, 300));
    const auto expect = [&](int x, int y, Rgb wanted, bool upperHalf = false) {
        const Rgb seen = At(picture, x, y, upperHalf);
        for (int i = 0; i < 3; ++i) EXPECT_NEAR(seen[i], wanted[i], 3) << x << ", " << y << ", part " << i;
    };
    for (int i = 0; i < 10; ++i) expect(i, 0, {0, 255, 0});
    // 255 at an opacity of 128/255 over black leaves 128.
    expect(0, 0, {0, 128, 0}, true);
    expect(0, 1, {127, 0, 128});
    // Added up, not covered: 0.4 and 0.4 of red make 0.8, which is 204, and 0.2 of green makes 51.
    expect(1, 1, {204, 51, 0});
    expect(2, 1, {0, 255, 0});
    expect(3, 1, {0, 0, 0});
    expect(4, 1, {0, 0, 255});
}

TEST_F(ShotTest, GroupsFadeAsOnePictureAndAreCutWithSoftEdges) {
    const Sprite& shape = runtime.sprites.Get("0");
    shot.Take();
    DrawList list;
    // Five squares of 100 side by side, one for each case. Here y counts upwards.
    list.Begin({500, 100});
    const auto draw = [&](float x, float height, Color color) {
        list.AddPicture({}, {x, 0, 100, height}, shape, {color});
    };
    // Opaque all over, as its upper half is out of sight.
    constexpr float whole = 200;
    // At this height both halves of the shape are in sight: opaque up to 50, half transparent
    // above. The colour has no opacity, so only the shape can do the cutting.
    const auto cut = [&](float x) { draw(x, 100, {0, 0, 0, 0}); };

    ASSERT_TRUE(list.BeginGroup({0, 0, 100, 100}));
    draw(0, whole, {1, 0, 0});
    draw(0, whole, {0, 1, 0});
    // Green covers red inside the group before the whole fades. If each faded by itself, red would
    // shine through.
    list.EndGroup(0.5f);

    ASSERT_TRUE(list.BeginGroup({100, 0, 100, 100}));
    draw(100, whole, {0, 1, 0});
    list.EndGroupWithin([&] { cut(100); });

    ASSERT_TRUE(list.BeginGroup({200, 0, 100, 100}));
    ASSERT_TRUE(list.BeginGroup({200, 0, 100, 100}));
    draw(200, whole, {0, 1, 0});
    list.EndGroupWithin([&] { cut(200); });
    // Both groups are cut by the same shape, so the upper half is halved twice: 255 to 128 to 64.
    list.EndGroupWithin([&] { cut(200); });

    ASSERT_TRUE(list.BeginGroup({300, 0, 100, 100}));
    draw(300, whole, {0, 1, 0});
    // The opposite of the cases before: what the shape covers goes away. Nothing is left below,
    // and 127 above, where the shape is half transparent. The mask is taken off again before the
    // group ends.
    list.SetMask({Mode::Cut});
    cut(300);
    list.SetMask({});
    list.EndGroup();

    // No group is open after a false, so no EndGroup follows it.
    EXPECT_FALSE(list.BeginGroup({600, 0, 100, 100})) << "nobody sees it";
    // There is no room for it beside the first ones, and it reaches out of its own.
    ASSERT_TRUE(list.BeginGroup({390, 0, 110, 100}));
    // This reaches from 300 to 400, but its group begins at 390. If it weren't held back, it would
    // cover the green of the fourth square, which is measured at 350.
    draw(300, whole, {1, 0, 0});
    draw(400, whole, {0, 1, 0});
    list.EndGroup();

    const Picture picture = GlRenderer::Current().DrawPicture(list);
    // The picture's rows count from the top and the list's from the bottom: y 25 is row 74.
    const auto green = [&](int x, int y) { return static_cast<int>(picture.At(x, 99 - y)[1]); };
    // For each square the green in its lower half, then in its upper one.
    const std::pair<int, int> expected[] = {{128, 128}, {255, 128}, {255, 64}, {0, 127}, {255, 255}};
    for (int i = 0; i < 5; ++i) {
        EXPECT_NEAR(green(50 + 100 * i, 25), expected[i].first, 2) << i;
        EXPECT_NEAR(green(50 + 100 * i, 75), expected[i].second, 2) << i;
    }
    EXPECT_EQ(picture.At(50, 50)[0], 0) << "what lies behind in a group doesn't shine through";
}

TEST_F(ShotTest, PicturesFromElsewhereComeAndGo) {
    const auto plain = [](std::uint8_t red, std::uint8_t green) {
        Picture picture(100, 100);
        for (std::size_t i = 0; i < picture.pixels.size(); i += 4) {
            // Four bytes make a pixel. Blue is left as it was, and the alpha makes it opaque.
            picture.pixels[i] = red, picture.pixels[i + 1] = green, picture.pixels[i + 3] = 255;
        }
        return picture;
    };
    // Shown before there is a sprite of that name. The same object later shows both the red and
    // the green one without being touched, so the name has to be looked up anew.
    Show(0, 0, {1, 1, 1}, "offer");
    ASSERT_TRUE(runtime.sprites.Add("offer", plain(255, 0)));
    EXPECT_EQ(At(shot.Take(), 0, 0), (Rgb{255, 0, 0}));

    runtime.sprites.Remove("offer");
    EXPECT_FALSE(runtime.sprites.Contains("offer"));
    // Counted after the removal, so that the numbers can only agree if adding needs no further
    // page.
    const std::size_t pages = runtime.sprites.Pages().size();
    ASSERT_TRUE(runtime.sprites.Add("offer", plain(0, 255)));
    EXPECT_EQ(runtime.sprites.Pages().size(), pages) << "the page of the removed one is taken again";
    EXPECT_EQ(At(shot.Take(), 0, 0), (Rgb{0, 255, 0}));
}

TEST_F(ShotTest, BodiesHideWhatLiesBehindThemAndLetTheSceneBelowShowBesides) {
    // At 20 by 20 units it fills the whole screen of 10.8 by 19.2, so blue is what shows wherever
    // no body is.
    Show(4, 0, {0, 0, 1}).size = Vec2{20, 20};
    SceneObject& eye = runtime.world.Create("Camera");
    eye.SetPosition({0, 0, -10});
    auto& camera = eye.Add<PerspectiveCamera>();
    camera.order = 1;
    const auto addBody = [&](Vec3 place, Color color) {
        SceneObject& object = runtime.world.Create("Body");
        object.SetPosition(place);
        object.Add<MeshRenderer>().color = color;
    };
    addBody({0, 0, 0}, {0, 1, 0});
    // Seen from z -10, its middle appears at 0.3 * 10 / 15 = 0.2 in the plane of the green body,
    // so the two overlap. It is added later, so only its depth can keep it hidden.
    addBody({0.3f, 0, 5}, {1, 0, 0});
    addBody({2, 0, 0}, {1, 0, 0});

    const Picture picture = shot.Take();
    const auto strongest = [&](Vec3 place) {
        // Where the ray through a pixel meets the plane of the bodies' middle.
        for (int x = 0; x < picture.width; ++x) {
            // Takes the first column from the left whose ray reaches the place. A ray from z -10
            // with the way (0.1, 0, 1) meets the plane z 0 at x 1.
            const auto ray = camera.RayThrough({static_cast<float>(x), 960});
            if (ray.from.x + ray.way.x * (place.z - ray.from.z) / ray.way.z < place.x) continue;
            const std::uint8_t* pixel = picture.At(x, 959);
            // 0, 1 or 2 for red, green or blue, with the alpha left out. Comparing the strongest
            // part leaves the exact shade open.
            return static_cast<int>(std::max_element(pixel, pixel + 3) - pixel);
        }
        // No column reaches the place. None of the expected values is -1, so the test fails then.
        return -1;
    };
    EXPECT_EQ(strongest({0, 0, 0}), 1);
    EXPECT_EQ(strongest({0.4f, 0, 0}), 1);
    // The gap between the two front bodies, where the scene below has to show.
    EXPECT_EQ(strongest({1, 0, 0}), 2);
    EXPECT_EQ(strongest({1.6f, 0, 0}), 0);
    EXPECT_EQ(strongest({1.95f, 0, 0}), 0);
}

}  // namespace
}  // namespace Engine
