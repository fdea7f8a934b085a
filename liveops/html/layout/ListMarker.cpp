#include "liveops/html/layout/ListMarker.h"

#include <algorithm>
#include <charconv>
#include <optional>
#include <string>
#include <utility>

#include "liveops/html/adapter/RGraphics.h"
#include "liveops/html/dom/CssBox.h"
#include "liveops/html/text/Letters.h"
#include "liveops/html/text/ListNumbers.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

constexpr double gapToText = 5;

bool IsListItem(const CssBox& box) { return box.Get(CssProperty::Display) == "list-item"; }

std::optional<int> ReadStart(std::string_view text) {
    text = Trim(text);
    int number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // Far enough from both ends that no list counts beyond them.
    constexpr int furthest = 1'000'000'000;
    if (error != std::errc() || end != text.data() + text.size()) return {};
    return std::clamp(number, -furthest, furthest);
}

std::string TextOf(const CssBox& item) {
    const std::string style = ToSmall(item.Get(CssProperty::ListStyleType));
    if (style == "disc") return "•";
    if (style == "circle") return "o";
    if (style == "square") return "♠";
    const int number = item.layout.listNumber;
    if (style == "decimal") return std::to_string(number) + ".";
    if (style == "decimal-leading-zero") {
        const std::string digits = std::to_string(std::abs(number));
        return (number < 0 ? "-" : "") + std::string(digits.size() < 2 ? "0" : "") + digits + ".";
    }
    return ConvertToAlphaNumber(number, style) + ".";
}

// The first line within a box, as far down as it may be.
const CssLineBox* FirstLineOf(const CssBox& box) {
    if (!box.layout.lineBoxes.lines.empty()) return &box.layout.lineBoxes.lines.front();
    for (const auto& child : box.Boxes()) {
        if (const CssLineBox* line = FirstLineOf(*child)) return line;
    }
    return nullptr;
}

}  // namespace

ListCounter::ListCounter(const CssBox& list) : list(list) {}

int ListCounter::Next() {
    if (!next) {
        if (list.Tag() != nullptr && list.Tag()->HasAttribute("reversed")) step = -1;
        next = ReadStart(list.GetAttribute("start"));
    }
    if (!next) {
        const auto items =
            std::ranges::count_if(list.Boxes(), [](const auto& box) { return IsListItem(*box); });
        next = step > 0 ? 1 : static_cast<int>(items);
    }
    return std::exchange(next, *next + step).value();
}

void PlaceListMarker(CssBox& box, RGraphics& graphics) {
    if (!IsListItem(box) || box.Get(CssProperty::ListStyleType) == "none") return;
    const RFont& font = box.ActualFont();
    if (!box.layout.marker) {
        box.layout.marker = std::make_unique<CssRect>(box, TextOf(box), false, false);
        CssRect& marker = *box.layout.marker;
        marker.rectangle.width = graphics.MeasureString(marker.Text(), font).width;
        marker.rectangle.height = font.Height();
    }
    const CssLineBox* line = FirstLineOf(box);
    RRect& place = box.layout.marker->rectangle;
    place.x = box.Location().x - place.width - gapToText;
    place.y = line != nullptr ? line->baseline - font.Ascent() : box.ClientTop();
    // An empty item is as high as its mark.
    if (line == nullptr) box.SetActualBottom(std::max(box.ActualBottom(), place.Bottom()));
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
