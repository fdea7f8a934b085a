#include "liveops/html/css/CssProperty.h"

#include <array>
#include <unordered_map>

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

using enum CssProperty;
using enum Inheritance;
constexpr std::nullopt_t absent = std::nullopt;

constexpr std::array<CssPropertyFacts, cssPropertyCount> properties{{
    {BackgroundColor, "background-color", "transparent", WhenSplit},
    {BackgroundGradient, "background-gradient", "none", WhenSplit},
    {BackgroundGradientAngle, "background-gradient-angle", "90", WhenSplit},
    {BackgroundImage, "background-image", "none", WhenSplit},
    {BackgroundImagePortrait, "background-image-portrait", "none", Never},
    {BackgroundImageLandscape, "background-image-landscape", "none", Never},
    {BackgroundPosition, "background-position", "0% 0%", WhenSplit},
    {BackgroundRepeat, "background-repeat", "repeat", WhenSplit},
    {BorderTopWidth, "border-top-width", "medium", WhenSplit},
    {BorderRightWidth, "border-right-width", "medium", WhenSplit},
    {BorderBottomWidth, "border-bottom-width", "medium", WhenSplit},
    {BorderLeftWidth, "border-left-width", "medium", WhenSplit},
    {BorderTopColor, "border-top-color", "black", WhenSplit},
    {BorderRightColor, "border-right-color", "black", WhenSplit},
    {BorderBottomColor, "border-bottom-color", "black", WhenSplit},
    {BorderLeftColor, "border-left-color", "black", WhenSplit},
    {BorderTopStyle, "border-top-style", "none", WhenSplit},
    {BorderRightStyle, "border-right-style", "none", WhenSplit},
    {BorderBottomStyle, "border-bottom-style", "none", WhenSplit},
    {BorderLeftStyle, "border-left-style", "none", WhenSplit},
    {BorderSpacing, "border-spacing", "0", Always},
    {BorderCollapse, "border-collapse", "separate", Always},
    {Bottom, "bottom", absent, WhenSplit},
    {Color, "color", "black", Always},
    {Content, "content", "normal", Never},
    {CornerNwRadius, "corner-nw-radius", "0", WhenSplit},
    {CornerNeRadius, "corner-ne-radius", "0", WhenSplit},
    {CornerSeRadius, "corner-se-radius", "0", WhenSplit},
    {CornerSwRadius, "corner-sw-radius", "0", WhenSplit},
    {CornerRadius, "corner-radius", "0", WhenSplit},
    {EmptyCells, "empty-cells", "show", Always},
    {Direction, "direction", "ltr", Always},
    {Display, "display", "inline", WhenSplit},
    {FontFamily, "font-family", absent, Always},
    {FontSize, "font-size", "medium", Always},
    {FontStyle, "font-style", "normal", Always},
    {FontVariant, "font-variant", "normal", Always},
    {FontWeight, "font-weight", "normal", Always},
    {Float, "float", "none", WhenSplit},
    {Height, "height", "auto", WhenSplit},
    {MaxHeight, "max-height", "none", WhenSplit},
    {MarginTop, "margin-top", "0", WhenSplit},
    {MarginRight, "margin-right", "0", WhenSplit},
    {MarginBottom, "margin-bottom", "0", WhenSplit},
    {MarginLeft, "margin-left", "0", WhenSplit},
    {Left, "left", "auto", WhenSplit},
    {LineHeight, "line-height", "normal", Always},
    {ListStyleType, "list-style-type", "disc", Always},
    {ListStyleImage, "list-style-image", "", Always},
    {ListStylePosition, "list-style-position", "outside", Always},
    {ListStyle, "list-style", "", Always},
    {Overflow, "overflow", "visible", WhenSplit},
    {PaddingTop, "padding-top", "0", WhenSplit},
    {PaddingRight, "padding-right", "0", WhenSplit},
    {PaddingBottom, "padding-bottom", "0", WhenSplit},
    {PaddingLeft, "padding-left", "0", WhenSplit},
    {PageBreakInside, "page-break-inside", "auto", Never},
    {Right, "right", absent, WhenSplit},
    {TextAlign, "text-align", "", Always},
    {TextDecoration, "text-decoration", "", WhenSplit},
    {TextIndent, "text-indent", "0", Always},
    {Top, "top", "auto", WhenSplit},
    {Position, "position", "static", WhenSplit},
    {VerticalAlign, "vertical-align", "baseline", WhenSplit},
    {Width, "width", "auto", WhenSplit},
    {MaxWidth, "max-width", "none", WhenSplit},
    {WordSpacing, "word-spacing", "normal", WhenSplit},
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

constexpr bool InOrder() {
    for (std::size_t i = 0; i < cssPropertyCount; ++i) {
        if (static_cast<std::size_t>(properties[i].property) != i) return false;
    }
    return true;
}
static_assert(InOrder(), "The table has one line for each property, in the order of the enumeration");

}  // namespace

const CssPropertyFacts& FactsOf(CssProperty property) {
    return properties[static_cast<std::size_t>(property)];
}

std::optional<CssProperty> FindCssProperty(std::string_view name) {
    static const auto byName = [] {
        std::unordered_map<std::string_view, CssProperty> names;
        for (const CssPropertyFacts& facts : properties) names.emplace(facts.name, facts.property);
        return names;
    }();
    const auto found = byName.find(name);
    return found == byName.end() ? std::nullopt : std::optional(found->second);
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
