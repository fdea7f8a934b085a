#pragma once

#include <cmath>

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// Places and sizes on a page, in pixels: x grows to the right, y downwards.
struct RPoint {
    double x = 0, y = 0;

    bool IsEmpty() const { return std::abs(x) < 0.001 && std::abs(y) < 0.001; }
    friend bool operator==(RPoint, RPoint) = default;
};

struct RSize {
    double width = 0, height = 0;

    bool IsEmpty() const { return std::abs(width) < 0.0001 && std::abs(height) < 0.0001; }
    friend bool operator==(RSize a, RSize b) {
        return std::abs(a.width - b.width) < 0.001 && std::abs(a.height - b.height) < 0.001;
    }
};

struct RRect {
    double x = 0, y = 0, width = 0, height = 0;

    static RRect From(RPoint location, RSize size) {
        return {location.x, location.y, size.width, size.height};
    }
    static RRect FromLTRB(double left, double top, double right, double bottom) {
        return {left, top, right - left, bottom - top};
    }

    double Left() const { return x; }
    double Top() const { return y; }
    double Right() const { return x + width; }
    double Bottom() const { return y + height; }
    RPoint Location() const { return {x, y}; }
    RSize Size() const { return {width, height}; }
    bool IsEmpty() const { return width <= 0 || height <= 0; }

    friend bool operator==(const RRect& a, const RRect& b) {
        return std::abs(a.x - b.x) < 0.001 && std::abs(a.y - b.y) < 0.001 &&
               std::abs(a.width - b.width) < 0.001 && std::abs(a.height - b.height) < 0.001;
    }
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
