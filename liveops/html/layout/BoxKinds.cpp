#include "liveops/html/layout/BoxKinds.h"

#include <algorithm>

#include "liveops/html/css/CssValueParser.h"
#include "liveops/html/dom/CssBox.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

bool IsInFlow(const CssBox& box) {
    if (box.Get(CssProperty::Display) == "none") return false;
    const std::string_view position = box.Get(CssProperty::Position);
    return position != "absolute" && position != "fixed";
}

bool IsTable(const CssBox& box) {
    const std::string_view display = box.Get(CssProperty::Display);
    return display == "table" || display == "inline-table";
}

bool IsBlockLevel(const CssBox& box) {
    const std::string_view display = box.Get(CssProperty::Display);
    return !display.starts_with("inline") && display != "none";
}

bool HoldsOnlyBlocks(const CssBox& box) {
    return box.Words().empty() && std::ranges::all_of(box.Boxes(), [](const auto& child) {
               return IsBlockLevel(*child) || child->Get(CssProperty::Display) == "none";
           });
}

std::optional<double> WidthInPixels(const CssBox& box) {
    const std::string_view width = box.Get(CssProperty::Width);
    if (width.empty() || width == "auto" || width.ends_with('%')) return {};
    const double pixels = CssValueParser::ParseLength(width, 0, box);
    return pixels > 0 ? std::optional(pixels) : std::nullopt;
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
