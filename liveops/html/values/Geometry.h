/*
 * Holds places, sizes and rectangles as doubles and reckons with them by value. A rectangle stores
 * its corner and its size; the right and lower edges are added up when asked for, and what is
 * built from edges is turned back into a size.
 */
#pragma once

#include <algorithm>
#include <cmath>

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// Places and sizes on a page, in pixels: x grows to the right, y downwards.
struct RPoint {
    double x = 0, y = 0;

    bool IsEmpty() const { return std::abs(x) < 0.001 && std::abs(y) < 0.001; }
    friend RPoint operator+(RPoint a, RPoint b) { return {a.x + b.x, a.y + b.y}; }
    friend RPoint operator-(RPoint a, RPoint b) { return {a.x - b.x, a.y - b.y}; }
    // Exact, while sizes and rectangles compare with a tolerance.
    friend bool operator==(RPoint, RPoint) = default;
};

struct RSize {
    double width = 0, height = 0;

    // Stricter than the comparison below: a width of 0.0005 without height equals an empty size
    // but isn't empty.
    bool IsEmpty() const { return std::abs(width) < 0.0001 && std::abs(height) < 0.0001; }
    friend bool operator==(RSize a, RSize b) {
        // Equality doesn't carry over: widths 0 and 0.0008 are equal, so are 0.0008 and 0.0016,
        // but 0 and 0.0016 aren't.
        return std::abs(a.width - b.width) < 0.001 && std::abs(a.height - b.height) < 0.001;
    }
};

struct RRect {
    double x = 0, y = 0, width = 0, height = 0;

    static RRect From(RPoint location, RSize size) {
        return {location.x, location.y, size.width, size.height};
    }
    static RRect FromLTRB(double left, double top, double right, double bottom) {
        // Edges in the wrong order give a negative size, which Intersect relies on.
        return {left, top, right - left, bottom - top};
    }
    // What both cover. Those that only touch share an edge, which is empty.
    static RRect Intersect(const RRect& a, const RRect& b) {
        // From 0 to 10 and from 6 to 20 share 6 to 10, a width of 4. From 0 to 5 and from 8 to 12
        // give 8 to 5, a width of -3, which means they share nothing.
        const RRect shared = FromLTRB(std::max(a.x, b.x), std::max(a.y, b.y), std::min(a.Right(), b.Right()),
                                      std::min(a.Bottom(), b.Bottom()));
        return shared.width >= 0 && shared.height >= 0 ? shared : RRect{};
    }
    // The smallest that covers both.
    static RRect Union(const RRect& a, const RRect& b) {
        // Empty rectangles count as well: with a default one, the result reaches to the origin.
        return FromLTRB(std::min(a.x, b.x), std::min(a.y, b.y), std::max(a.Right(), b.Right()),
                        std::max(a.Bottom(), b.Bottom()));
    }

    double Left() const { return x; }
    double Top() const { return y; }
    double Right() const { return x + width; }
    double Bottom() const { return y + height; }
    RPoint Location() const { return {x, y}; }
    RSize Size() const { return {width, height}; }
    // Negative sizes are empty too, and there is no tolerance here.
    bool IsEmpty() const { return width <= 0 || height <= 0; }
    // Its right and lower edge belong to its neighbours.
    bool Contains(RPoint point) const {
        return point.x >= x && point.x < Right() && point.y >= y && point.y < Bottom();
    }
    bool IntersectsWith(const RRect& other) const {
        // Strict on each side, so rectangles that only touch don't intersect, though Intersect
        // gives their common edge.
        return other.x < Right() && x < other.Right() && other.y < Bottom() && y < other.Bottom();
    }

    friend RRect operator+(const RRect& area, RPoint offset) {
        return {area.x + offset.x, area.y + offset.y, area.width, area.height};
    }
    friend bool operator==(const RRect& a, const RRect& b) {
        return std::abs(a.x - b.x) < 0.001 && std::abs(a.y - b.y) < 0.001 &&
               std::abs(a.width - b.width) < 0.001 && std::abs(a.height - b.height) < 0.001;
    }
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
