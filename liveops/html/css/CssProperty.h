#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string_view>

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// What a style can say about a box. CssProperty.cpp has the table.
enum class CssProperty : std::uint8_t {
    BackgroundColor,
    BackgroundGradient,
    BackgroundGradientAngle,
    BackgroundImage,
    BackgroundImagePortrait,
    BackgroundImageLandscape,
    BackgroundPosition,
    BackgroundRepeat,
    BorderTopWidth,
    BorderRightWidth,
    BorderBottomWidth,
    BorderLeftWidth,
    BorderTopColor,
    BorderRightColor,
    BorderBottomColor,
    BorderLeftColor,
    BorderTopStyle,
    BorderRightStyle,
    BorderBottomStyle,
    BorderLeftStyle,
    BorderSpacing,
    BorderCollapse,
    Bottom,
    Color,
    Content,
    CornerNwRadius,
    CornerNeRadius,
    CornerSeRadius,
    CornerSwRadius,
    CornerRadius,
    EmptyCells,
    Direction,
    Display,
    FontFamily,
    FontSize,
    FontStyle,
    FontVariant,
    FontWeight,
    Float,
    Height,
    MaxHeight,
    MarginTop,
    MarginRight,
    MarginBottom,
    MarginLeft,
    Left,
    LineHeight,
    ListStyleType,
    ListStyleImage,
    ListStylePosition,
    ListStyle,
    Overflow,
    PaddingTop,
    PaddingRight,
    PaddingBottom,
    PaddingLeft,
    PageBreakInside,
    Right,
    TextAlign,
    TextDecoration,
    TextIndent,
    Top,
    Position,
    VerticalAlign,
    Width,
    MaxWidth,
    WordSpacing,
    WordBreak,
    WhiteSpace,
    Visibility,
    Transform,
    TextShadowTopX,
    TextShadowTopY,
    TextShadowTopColor,
    TextShadowRightX,
    TextShadowRightY,
    TextShadowRightColor,
    TextShadowBottomX,
    TextShadowBottomY,
    TextShadowBottomColor,
    TextShadowLeftX,
    TextShadowLeftY,
    TextShadowLeftColor,
};
constexpr std::size_t cssPropertyCount = 83;

// Whether a box that says nothing takes what its parent says.
enum class Inheritance { Always, Never };

struct CssPropertyFacts {
    CssProperty property;
    std::string_view name;
    // What a new box says. Some properties begin absent, which isn't the same as empty.
    std::optional<std::string_view> initial;
    Inheritance inheritance;
};

const CssPropertyFacts& FactsOf(CssProperty property);
// By the name that style sheets write, in small letters.
std::optional<CssProperty> FindCssProperty(std::string_view name);

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
