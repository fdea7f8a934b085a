#include "liveops/html/dom/DomUtils.h"

#include <algorithm>
#include <ranges>

#include "liveops/html/container/HtmlContainerInt.h"
#include "liveops/html/dom/CssBox.h"
#include "liveops/html/text/Letters.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

bool IsHidden(const CssBox& box) {
    return box.Get(CssProperty::Display) == "none" || box.Get(CssProperty::Visibility) != "visible";
}

bool StandsApart(const CssBox& box) {
    const std::string_view position = box.Get(CssProperty::Position);
    return position == "absolute" || position == "fixed";
}

// What has a fixed place doesn't scroll with the page.
RPoint Within(const CssBox& box, RPoint location) {
    const HtmlContainerInt* container = box.HtmlContainer();
    const bool isFixed = box.Get(CssProperty::Position) == "fixed" && container != nullptr;
    return isFixed ? location + container->scrollOffset : location;
}

bool Covers(const CssBox& box, RPoint location) {
    if (box.layout.rectangles.empty()) return box.Bounds().Contains(location);
    return std::ranges::any_of(box.layout.rectangles,
                               [&](const RRect& area) { return area.Contains(location); });
}

// Visits what shows at a place, from above to below, until `found(box)` gives something.
template <class Found>
CssBox* FindShown(CssBox& box, RPoint location, const Found& found) {
    if (IsHidden(box)) return nullptr;
    location = Within(box, location);
    if (!box.layout.holdsFixed && !box.layout.reach.Contains(location)) return nullptr;
    for (const bool apart : {true, false}) {
        for (const auto& child : std::views::reverse(box.Boxes())) {
            if (StandsApart(*child) != apart) continue;
            if (CssBox* inner = FindShown(*child, location, found)) return inner;
        }
    }
    return Covers(box, location) && found(box) ? &box : nullptr;
}

}  // namespace

CssBox* DomUtils::GetCssBox(CssBox& box, RPoint location) {
    return FindShown(box, location, [](const CssBox&) { return true; });
}

CssBox* DomUtils::GetLinkBox(CssBox& box, RPoint location) {
    for (CssBox* found = GetCssBox(box, location); found != nullptr; found = found->ParentBox()) {
        if (found->IsClickable()) return found;
    }
    return nullptr;
}

void DomUtils::GetAllLinkBoxes(CssBox& box, std::vector<CssBox*>& linkBoxes) {
    if (box.IsClickable() && box.Get(CssProperty::Visibility) == "visible") linkBoxes.push_back(&box);
    for (const auto& child : box.Boxes()) GetAllLinkBoxes(*child, linkBoxes);
}

CssBox* DomUtils::GetBoxById(CssBox& box, std::string_view id) {
    if (id.empty()) return nullptr;
    if (EqualsIgnoringCase(box.GetAttribute("id"), id)) return &box;
    for (const auto& child : box.Boxes()) {
        if (CssBox* found = GetBoxById(*child, id)) return found;
    }
    return nullptr;
}

RRect DomUtils::FirstAreaOf(const CssBox& box) {
    return box.layout.rectangles.empty() ? box.Bounds() : box.layout.rectangles.front();
}

const CssLineBox* DomUtils::GetCssLineBox(const CssBox& box, RPoint location) {
    if (IsHidden(box)) return nullptr;
    // Cells stand side by side, so height alone doesn't tell.
    if (box.Get(CssProperty::Display) == "table-cell" && !box.Bounds().Contains(location)) return nullptr;
    const CssLineBox* found = nullptr;
    const auto& lines = box.layout.lineBoxes.lines;
    const auto below = std::ranges::upper_bound(lines, location.y, {},
                                                [](const CssLineBox& line) { return line.area.Top(); });
    if (below != lines.begin()) found = &*std::prev(below);
    for (const auto& child : box.Boxes()) {
        const CssLineBox* inner = GetCssLineBox(*child, location);
        if (inner != nullptr && (found == nullptr || inner->area.Top() >= found->area.Top())) found = inner;
    }
    return found;
}

CssRect* DomUtils::GetCssBoxWord(const CssBox& box, RPoint location) {
    if (IsHidden(box)) return nullptr;
    location = Within(box, location);
    if (!box.layout.holdsFixed && !box.layout.reach.Contains(location)) return nullptr;
    for (const CssLineBox& line : box.layout.lineBoxes.lines) {
        const bool isHere = line.area.Top() <= location.y && location.y < line.area.Bottom();
        if (CssRect* word = isHere ? GetCssBoxWord(line, location) : nullptr) return word;
    }
    for (const auto& child : std::views::reverse(box.Boxes())) {
        if (CssRect* word = GetCssBoxWord(*child, location)) return word;
    }
    return nullptr;
}

CssRect* DomUtils::GetCssBoxWord(const CssLineBox& line, RPoint location) {
    for (CssRect* word : line.words) {
        RRect area = word->rectangle;
        area.width = word->FullWidth();
        if (area.Contains(location) && !IsHidden(word->OwnerBox())) return word;
    }
    return nullptr;
}

const CssLineBox* DomUtils::GetCssLineBoxByWord(const CssRect& word) {
    const double middle = word.rectangle.y + word.rectangle.height / 2;
    for (const CssBox* box = &word.OwnerBox(); box != nullptr; box = box->ParentBox()) {
        const auto& lines = box->layout.lineBoxes.lines;
        if (lines.empty()) continue;
        const auto below = std::ranges::upper_bound(lines, middle, {},
                                                    [](const CssLineBox& line) { return line.area.Top(); });
        return below == lines.begin() ? &lines.front() : &*std::prev(below);
    }
    return nullptr;
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
