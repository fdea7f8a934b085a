/*
 * Draws a small HTML page for real and compares the colours of single pixels with what its styles
 * ask for. The page is put on a canvas, runs for one frame and is then taken as a picture. Margins
 * are taken away and each div is 100 pixels high, so that a test can work out where a box has to
 * be.
 */
#include <algorithm>

#include "engine/app/Shot.h"
#include "liveops/html/screen/HtmlPage.h"
#include "tests/engine/UiTest.h"

namespace {

using namespace Engine;
using VUV::Liveops::DynamicRenderer::HtmlParser::HtmlPage;

// What is drawn of a page isn't yet what can be seen.
class PageShotTest : public UiTest {
protected:
    // One pixel of the page is one of the screen.
    Picture Draw(const std::string& html) {
        Picture white(4, 4);
        // Fills the alpha as well, which makes the picture opaque.
        std::ranges::fill(white.pixels, 255);
        EXPECT_TRUE(runtime.sprites.Add("ui/white", std::move(white)));
        SceneObject& screen = Make(R"({ "Canvas": {} })");
        SceneObject& object = screen.AddChild("Page");
        object.Add<UiRect>().Fill();
        auto& page = object.Add<HtmlPage>();
        page.pageWidth = 1080;
        page.SetHtml("<style>body { margin: 0 } div { height: 100px }</style>" + html, {});
        runtime.RunFrame();
        return Shot().Take();
    }
    using Rgb = std::array<int, 3>;
    static Rgb At(const Picture& picture, int x, int y) {
        const std::uint8_t* pixel = picture.At(x, y);
        return {pixel[0], pixel[1], pixel[2]};
    }
};

TEST_F(PageShotTest, ThePageLooksAsItSays) {
    const Picture picture = Draw(
        "<div style='background-color: #00f'></div>"
        "<div style='background-color: #00f; background-gradient: #f00; background-gradient-angle: 0'></div>"
        "<div style='background-gradient: #0f0'></div>"
        "<div>Words beside <div style='position: fixed; left: 50%; top: 400px; width: 100px; "
        "background-color: #f00'></div> it</div>"
        "<hr style='margin: 0; border: none; height: 1px; background-color: #0f0'>");
    const auto expect = [&](int x, int y, Rgb wanted) {
        const Rgb seen = At(picture, x, y);
        for (int i = 0; i < 3; ++i) EXPECT_NEAR(seen[i], wanted[i], 8) << x << ", " << y << ", part " << i;
    };
    // The boxes lie below each other: plain blue to 100, blue to red to 200, nothing to green to
    // 300. At x 10 of 1080 the second has gone about 1% of its way, which is 2 or 3 parts of 255.
    expect(10, 50, {0, 0, 255});
    expect(10, 150, {3, 0, 252});
    expect(1070, 150, {252, 0, 3});
    EXPECT_GT(At(picture, 500, 295)[1], 200) << "a gradient that begins with nothing";
    EXPECT_LT(At(picture, 500, 205)[1], 60);
    // Half of 1080 is 540, so the box reaches from 540 to 640 and this is its middle.
    expect(590, 450, {255, 0, 0});
    bool hasLine = false;
    // The line is a single pixel high, so a column is searched for it, well to the left of the red
    // box.
    for (int y = 400; y < 700; ++y) hasLine = hasLine || At(picture, 300, y)[1] > 200;
    EXPECT_TRUE(hasLine);
}

}  // namespace
