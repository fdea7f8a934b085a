/*
 * Holds the one table that says of each property how it is written, what a new box says for it and
 * whether it is passed down from parent to child. The table is worked out at compile time and
 * indexed by the number of the enumerator, so FactsOf needs no search. This works only while table
 * and enumeration have the same order, which InOrder checks in each build. FindCssProperty goes
 * the other way and builds its map of names from the same lines.
 */
#pragma once

#include <array>
#include <optional>
#include <string_view>

#include "liveops/html/css/CssProperty.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// Whether a box that says nothing takes what its parent says.
enum class Inheritance { Always, Never };

// One line of the table. It holds only views and plain values, so the whole table can be a
// constant.
struct CssPropertyFacts {
    // Repeats the line's own place in the table. FactsOf doesn't read it; InOrder compares it, and
    // FindCssProperty hands it out.
    CssProperty property;
    // In small letters and with hyphens, since the lookup by name compares exactly. Two lines with
    // the same name would leave the second one out of the map, as emplace keeps the first.
    std::string_view name;
    // What a new box says. Some properties begin absent, which isn't the same as empty.
    std::optional<std::string_view> initial;
    Inheritance inheritance;
};

namespace Detail {

using enum CssProperty;
using enum Inheritance;
// For lines without a first value, such as "bottom", "right" and the parts of the text shadows.
// Who reads `initial` has to ask first whether it holds something.
constexpr std::nullopt_t absent = std::nullopt;

// A new property needs an enumerator, a line at the same place here and a higher cssPropertyCount.
// The order within groups counts as well: Shorthands.cpp reaches the right, bottom and left side
// by adding 1, 2 and 3 to the top one, and the y and colour of a shadow by adding 1 and 2 to its
// x. BorderTopWidth is number 8, so 8 + 2 is BorderBottomWidth.
inline constexpr std::array<CssPropertyFacts, cssPropertyCount> properties{{
    {BackgroundColor, "background-color", "transparent", Never},
    {BackgroundGradient, "background-gradient", "none", Never},
    {BackgroundGradientAngle, "background-gradient-angle", "90", Never},
    {BackgroundImage, "background-image", "none", Never},
    {BackgroundImagePortrait, "background-image-portrait", "none", Never},
    {BackgroundImageLandscape, "background-image-landscape", "none", Never},
    {BackgroundPosition, "background-position", "0% 0%", Never},
    {BackgroundRepeat, "background-repeat", "repeat", Never},
    {BorderTopWidth, "border-top-width", "medium", Never},
    {BorderRightWidth, "border-right-width", "medium", Never},
    {BorderBottomWidth, "border-bottom-width", "medium", Never},
    {BorderLeftWidth, "border-left-width", "medium", Never},
    {BorderTopColor, "border-top-color", "black", Never},
    {BorderRightColor, "border-right-color", "black", Never},
    {BorderBottomColor, "border-bottom-color", "black", Never},
    {BorderLeftColor, "border-left-color", "black", Never},
    {BorderTopStyle, "border-top-style", "none", Never},
    {BorderRightStyle, "border-right-style", "none", Never},
    {BorderBottomStyle, "border-bottom-style", "none", Never},
    {BorderLeftStyle, "border-left-style", "none", Never},
    {BorderSpacing, "border-spacing", "0", Always},
    {BorderCollapse, "border-collapse", "separate", Always},
    {Bottom, "bottom", absent, Never},
    {Color, "color", "black", Always},
    {Content, "content", "normal", Never},
    {CornerNwRadius, "corner-nw-radius", "0", Never},
    {CornerNeRadius, "corner-ne-radius", "0", Never},
    {CornerSeRadius, "corner-se-radius", "0", Never},
    {CornerSwRadius, "corner-sw-radius", "0", Never},
    {CornerRadius, "corner-radius", "0", Never},
    {EmptyCells, "empty-cells", "show", Always},
    {Direction, "direction", "ltr", Always},
    {Display, "display", "inline", Never},
    {FontFamily, "font-family", absent, Always},
    {FontSize, "font-size", "medium", Always},
    {FontStyle, "font-style", "normal", Always},
    {FontVariant, "font-variant", "normal", Always},
    {FontWeight, "font-weight", "normal", Always},
    {Float, "float", "none", Never},
    {Height, "height", "auto", Never},
    {MaxHeight, "max-height", "none", Never},
    {MarginTop, "margin-top", "0", Never},
    {MarginRight, "margin-right", "0", Never},
    {MarginBottom, "margin-bottom", "0", Never},
    {MarginLeft, "margin-left", "0", Never},
    {Left, "left", "auto", Never},
    {LineHeight, "line-height", "normal", Always},
    {ListStyleType, "list-style-type", "disc", Always},
    {ListStyleImage, "list-style-image", "", Always},
    {ListStylePosition, "list-style-position", "outside", Always},
    {ListStyle, "list-style", "", Always},
    {Overflow, "overflow", "visible", Never},
    {PaddingTop, "padding-top", "0", Never},
    {PaddingRight, "padding-right", "0", Never},
    {PaddingBottom, "padding-bottom", "0", Never},
    {PaddingLeft, "padding-left", "0", Never},
    {PageBreakInside, "page-break-inside", "auto", Never},
    {Right, "right", absent, Never},
    {TextAlign, "text-align", "", Always},
    {TextDecoration, "text-decoration", "", Never},
    {TextIndent, "text-indent", "0", Always},
    {Top, "top", "auto", Never},
    {Position, "position", "static", Never},
    {VerticalAlign, "vertical-align", "baseline", Never},
    {Width, "width", "auto", Never},
    {MaxWidth, "max-width", "none", Never},
    {WordSpacing, "word-spacing", "normal", Always},
    {WordBreak, "word-break", "normal", Always},
    {WhiteSpace, "white-space", "normal", Always},
    {Visibility, "visibility", "visible", Always},
    {Transform, "transform", "", Never},
    {TextShadowTopX, "text-shadow-top-x", absent, Never},
    {TextShadowTopY, "text-shadow-top-y", absent, Never},
    {TextShadowTopColor, "text-shadow-top-color", absent, Never},
    {TextShadowRightX, "text-shadow-right-x", absent, Never},
    {TextShadowRightY, "text-shadow-right-y", absent, Never},
    {TextShadowRightColor, "text-shadow-right-color", absent, Never},
    {TextShadowBottomX, "text-shadow-bottom-x", absent, Never},
    {TextShadowBottomY, "text-shadow-bottom-y", absent, Never},
    {TextShadowBottomColor, "text-shadow-bottom-color", absent, Never},
    {TextShadowLeftX, "text-shadow-left-x", absent, Never},
    {TextShadowLeftY, "text-shadow-left-y", absent, Never},
    {TextShadowLeftColor, "text-shadow-left-color", absent, Never},
}};

// Finds lines that are swapped, doubled or left out. If the line of BorderSpacing, number 20, were
// gone, BorderCollapse with number 21 would stand at place 20. Places without a line at the end
// are filled with zeros, which reads as BackgroundColor and fits place 0 only.
constexpr bool InOrder() {
    for (std::size_t i = 0; i < cssPropertyCount; ++i) {
        if (static_cast<std::size_t>(properties[i].property) != i) return false;
    }
    return true;
}
// Stops the build, because a line in the wrong place would otherwise give one property the facts
// of another without any sign of it.
static_assert(InOrder(), "The table has one line for each property, in the order of the enumeration");

}  // namespace Detail

// Expects a real enumerator: the index isn't checked. The reference is to the table itself and
// stays valid for good.
constexpr const CssPropertyFacts& FactsOf(CssProperty property) {
    return Detail::properties[static_cast<std::size_t>(property)];
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
