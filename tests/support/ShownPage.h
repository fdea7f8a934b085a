/*
 * Lays out and paints a page as soon as it is constructed, then walks through its tree of boxes.
 * The process is aborted if the page reports a render error, or if a box or word has a place or
 * size that isn't a reasonable number.
 */
#pragma once

#include <cmath>
#include <cstdlib>
#include <string_view>

#include "liveops/html/container/HtmlContainerInt.h"
#include "liveops/html/dom/CssBox.h"
#include "tests/support/PageRecorder.h"

namespace Tests {

// A page as the screen shows it, for broken input: nothing on it may lie nowhere.
class ShownPage {
public:
    ShownPage(std::string_view html, double width) {
        page.settings.avoidAsyncImagesLoading = true;
        page.events.imageLoad.Subscribe([](Html::HtmlImageLoadEventArgs& image) { image.handled = true; });
        page.events.renderError.Subscribe([](const Html::HtmlRenderErrorEventArgs&) { std::abort(); });
        page.maxSize = {width, 0};
        page.SetPageSize({600, 900});
        page.SetHtml(html);
        Show();
    }

    // Painting needs the places that the layout has found, so the order matters. A page without a
    // root has nothing to check.
    void Show() {
        PageRecorder surface;
        page.PerformLayout(surface);
        page.PerformPaint(surface);
        if (page.Root() != nullptr) Check(*page.Root());
    }

    // Must stand before page, which is built with it and must be destroyed first.
    MeasuringAdapter adapter;
    Html::HtmlContainerInt page{adapter, {600, 900}};

private:
    static void Check(const Html::CssBox& box) {
        const auto check = [](const Html::RRect& area) {
            constexpr double farthest = 1e12;
            for (const double number : {area.x, area.y, area.width, area.height}) {
                // Written with a negation so that NaN fails too: it compares false with
                // everything, and a plain >= would let it through.
                if (!(std::abs(number) < farthest)) std::abort();
            }
        };
        check(box.Bounds());
        for (const Html::CssRect& word : box.Words()) check(word.rectangle);
        for (const auto& child : box.Boxes()) Check(*child);
    }
};

}  // namespace Tests
