/*
 * Walks the tree of boxes from the top down and writes the style into each box, where later values
 * replace earlier ones. Values that may count in ems are held back in `byFont` until the rest has
 * been set. The finder follows the walk through Enter() and Leave(), which have to stay paired.
 */
#include "liveops/html/style/Cascade.h"

#include <array>
#include <optional>
#include <string_view>
#include <utility>

#include "liveops/html/css/CssParser.h"
#include "liveops/html/style/PresentationalAttributes.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

constexpr std::array<std::pair<std::string_view, std::string_view>, 10> tableDisplays{
    {{"table", "table"},
     {"tr", "table-row"},
     {"tbody", "table-row-group"},
     {"thead", "table-header-group"},
     {"tfoot", "table-footer-group"},
     {"caption", "table-caption"},
     {"col", "table-column"},
     {"colgroup", "table-column-group"},
     {"td", "table-cell"},
     {"th", "table-cell"}}};

// The parts of a table stay what they are, or it would fall to pieces.
bool IsStyleOnElementAllowed(const CssBox& box, CssProperty property, std::string_view value) {
    if (property != CssProperty::Display) return true;
    for (const auto& [tag, display] : tableDisplays) {
        // A "td" takes "table-cell" and drops anything else, even "none". Tags outside the table
        // may have any display.
        if (box.IsNamed(tag)) return value == display;
    }
    return true;
}

// These may count in ems, which are known once all is said about the font.
bool GoesByFont(CssProperty property) {
    return property == CssProperty::LineHeight || property == CssProperty::TextIndent ||
           property == CssProperty::WordSpacing;
}

void Assign(CssBox& box, CssProperty property, std::string_view value) {
    std::optional<std::string_view> text = value;
    // The parent's value is copied at once, which works because parents are finished before their
    // children. A box without a parent keeps the word itself.
    if (value == "inherit" && box.ParentBox() != nullptr) text = box.ParentBox()->Find(property);
    if (IsStyleOnElementAllowed(box, property, text.value_or(""))) box.Set(property, text);
}

}  // namespace

void Cascade::Apply(CssBox& box) {
    if (box.ParentBox() != nullptr) box.InheritStyle(*box.ParentBox());
    const bool isElement = box.Tag() != nullptr;
    if (isElement) {
        CssDeclarations byFont;
        const auto take = [&](const CssDeclarations& said) {
            for (const auto& [property, value] : said) {
                // A line height of "2em" becomes pixels as soon as it is set, and the font is kept
                // from the first time it is asked for. Set before the font's size or weight, it
                // would fix the wrong font for good.
                GoesByFont(property) ? byFont.Set(property, value) : Assign(box, property, value);
            }
        };
        rules.Enter(box);
        rules.ForEachRule(take);
        TranslateAttributes(box);
        if (const auto style = box.Tag()->Find("style")) take(CssParser::ParseDeclarations(*style));
        for (const auto& [property, value] : byFont) Assign(box, property, value);
    }
    // Children come last because they inherit from the finished box, and before Leave() so that
    // the finder still knows what they lie in. Boxes without a tag take no rules, but their
    // children are visited all the same.
    for (const auto& child : box.Boxes()) Apply(*child);
    if (isElement) rules.Leave();
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
