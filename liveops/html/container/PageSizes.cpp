/*
 * Works out sizes by laying the page out under one set of limits after another and reading its
 * actual size each time. The limits of the last pass stay in the page's maxSize, so the order of
 * the passes matters as much as the size returned.
 */
#include "liveops/html/container/PageSizes.h"

#include <algorithm>
#include <cmath>

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

void LayOutWithin(RSize limits, RGraphics& graphics, HtmlContainerInt& page) {
    page.maxSize = limits;
    page.PerformLayout(graphics);
}

// The fraction goes first, then the upper limit applies, then the lower, which wins if the two
// contradict: 120.7 with a smallest of 150 and a largest of 100 gives 120, then 100, then 150.
double Within(double length, double smallest, double largest) {
    length = std::trunc(length);
    return std::max(largest > 0 ? std::min(length, largest) : length, smallest);
}

}  // namespace

RSize MeasureHtmlByRestrictions(RGraphics& graphics, HtmlContainerInt& page, RSize minSize, RSize maxSize) {
    page.PerformLayout(graphics);
    // Too wide a page is laid out again within the limit, with its height left free, so that the
    // height read below belongs to the narrower page.
    if (maxSize.width > 0 && maxSize.width < page.ActualSize().width) {
        LayOutWithin({maxSize.width, 0}, graphics, page);
    }
    const double width = Within(page.ActualSize().width, minSize.width, maxSize.width);
    // Only a smallest width can get here, as cutting the fraction never widens.
    if (width > page.ActualSize().width) LayOutWithin({width, 0}, graphics, page);
    return {width, Within(page.ActualSize().height, minSize.height, maxSize.height)};
}

RSize Layout(RGraphics& graphics, HtmlContainerInt& page, RSize size, RSize minSize, RSize maxSize,
             AutoSize autoSize) {
    if (autoSize == AutoSize::None) {
        LayOutWithin(size, graphics, page);
        return size;
    }
    if (autoSize == AutoSize::Height) {
        constexpr double unnoticed = 0.01;
        LayOutWithin({size.width, 0}, graphics, page);
        const double height = page.ActualSize().height;
        // Such a small difference gives back the old size exactly, so the control needn't change
        // for it.
        if (std::abs(size.height - height) <= unnoticed) return size;
        return {size.width, std::max(height, minSize.height)};
    }
    // The first pass has no limits and shows how wide the page wants to be; a second follows only
    // if that is too wide or too narrow.
    LayOutWithin({}, graphics, page);
    if (maxSize.width > 0 && page.ActualSize().width > maxSize.width) {
        LayOutWithin(maxSize, graphics, page);
    } else if (page.ActualSize().width < minSize.width) {
        LayOutWithin({minSize.width, 0}, graphics, page);
    }
    return page.ActualSize();
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
