#pragma once

#include <algorithm>

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// Margins that meet become one: the largest of them, drawn back by the most negative.
struct CollapsingMargin {
    double largest = 0, mostNegative = 0;

    static CollapsingMargin Of(double margin) { return {std::max(margin, 0.0), std::min(margin, 0.0)}; }

    void Meet(CollapsingMargin other) {
        largest = std::max(largest, other.largest);
        mostNegative = std::min(mostNegative, other.mostNegative);
    }
    double Size() const { return largest + mostNegative; }
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
