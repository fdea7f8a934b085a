/*
 * Lays out stored pages and compares the places of their boxes with recorded ones. NamesOfPages
 * turns each .json file in the folder into one test, which reads the window's width, the page's
 * height and the boxes by id from it, and the markup from the .html file of the same name. Adding
 * a page therefore takes two files and no code.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cmath>
#include <filesystem>
#include <nlohmann/json.hpp>

#include "engine/core/Format.h"
#include "engine/data/Json.h"
#include "engine/storage/Files.h"
#include "liveops/html/container/HtmlContainerInt.h"
#include "liveops/html/dom/CssBox.h"
#include "liveops/html/dom/DomUtils.h"
#include "tests/support/PageRecorder.h"

namespace {

using namespace Tests::Html;
using Tests::MeasuringAdapter;
using Tests::PageRecorder;

const std::filesystem::path pages = std::filesystem::path(LOOPRIDE_SOURCE) / "tests/liveops/pages";

// All that a box covers, on whole pixels.
RRect AreaOf(const CssBox& box) {
    // An inline element that wraps has a rectangle on each line, so they are joined into the one
    // area that surrounds them.
    RRect area = DomUtils::FirstAreaOf(box);
    for (const RRect& onLine : box.layout.rectangles) area = RRect::Union(area, onLine);
    return area;
}

// Pages as a good browser shows them, with the places of their boxes as it tells them.
class PageTest : public testing::TestWithParam<std::string> {};

TEST_P(PageTest, PutsEveryBoxWhereABrowserDoes) {
    const auto expected = Engine::ParseJson(Engine::ReadWholeFile(pages / (GetParam() + ".json")).value());
    MeasuringAdapter adapter;
    HtmlContainerInt page(adapter, {expected["width"].get<double>(), 900});
    page.settings.folder = pages;
    page.settings.avoidAsyncImagesLoading = true;
    // Subscribed before SetHtml, so that errors raised while the page is read fail the test as
    // well as those from the layout.
    page.events.renderError.Subscribe(
        [](const HtmlRenderErrorEventArgs& error) { ADD_FAILURE() << error.message; });
    page.maxSize = {expected["width"].get<double>(), 0};
    page.SetHtml(Engine::ReadWholeFile(pages / (GetParam() + ".html")).value());
    PageRecorder surface;
    page.PerformLayout(surface);

    constexpr double tolerance = 1;
    EXPECT_NEAR(page.ActualSize().height, expected["height"].get<double>(), tolerance);
    for (const auto& [id, place] : expected["boxes"].items()) {
        const CssBox* box = DomUtils::GetBoxById(*page.Root(), id);
        // Leaves the test at the first id that isn't found, while a misplaced box only marks it as
        // failed and lets the others be checked.
        ASSERT_NE(box, nullptr) << id;
        const RRect area = AreaOf(*box);
        const RRect wanted{place["x"].get<double>(), place["y"].get<double>(), place["width"].get<double>(),
                           place["height"].get<double>()};
        // Takes the edge that is furthest off, so errors in place and size add up. A box at 10
        // with width 100, wanted at 10.5 with width 101, is 1.5 off at its right edge and fails.
        const double off =
            std::max({std::abs(area.x - wanted.x), std::abs(area.y - wanted.y),
                      std::abs(area.Right() - wanted.Right()), std::abs(area.Bottom() - wanted.Bottom())});
        EXPECT_LE(off, tolerance) << Engine::Format("{0}: {1} {2} {3} {4}, not {5} {6} {7} {8}", id, area.x,
                                                    area.y, area.width, area.height, wanted.x, wanted.y,
                                                    wanted.width, wanted.height);
    }
}

std::vector<std::string> NamesOfPages() {
    std::vector<std::string> names;
    for (const auto& file : std::filesystem::directory_iterator(pages)) {
        if (file.path().extension() == ".json") names.push_back(file.path().stem());
    }
    // The order of a directory_iterator is unspecified; sorting keeps the tests in the same order
    // everywhere.
    std::ranges::sort(names);
    return names;
}

std::string ReadableName(const testing::TestParamInfo<std::string>& page) {
    std::string name = page.param;
    // GoogleTest allows no dashes in test names. Two pages whose names differ only in dashes would
    // collide here.
    std::erase(name, '-');
    return name;
}

INSTANTIATE_TEST_SUITE_P(Pages, PageTest, testing::ValuesIn(NamesOfPages()), ReadableName);

}  // namespace
