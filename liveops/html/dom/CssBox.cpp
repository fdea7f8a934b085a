#include "liveops/html/dom/CssBox.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "liveops/html/dom/CssBoxFrame.h"
#include "liveops/html/dom/CssBoxHr.h"
#include "liveops/html/dom/CssBoxImage.h"
#include "liveops/html/dom/Words.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

using enum CssProperty;

CssBox::Children::iterator PlaceOf(CssBox::Children& boxes, const CssBox& box) {
    return std::ranges::find(boxes, &box, &std::unique_ptr<CssBox>::get);
}

}  // namespace

CssBox::CssBox(std::shared_ptr<PageContext> page, std::optional<HtmlTag> tag)
    : CssBoxProperties(page ? std::move(page) : std::make_shared<PageContext>()),
      tag(std::move(tag)) {}

CssBox& CssBox::CreateBox(HtmlTag tag, CssBox& parent) {
    const auto make = [&]() -> std::unique_ptr<CssBox> {
        if (tag.Name() == "img") return std::make_unique<CssBoxImage>(parent.Page(), std::move(tag));
        if (tag.Name() == "iframe") return std::make_unique<CssBoxFrame>(parent.Page(), std::move(tag));
        if (tag.Name() == "hr") return std::make_unique<CssBoxHr>(parent.Page(), std::move(tag));
        return std::make_unique<CssBox>(parent.Page(), std::move(tag));
    };
    return parent.Add(make());
}

CssBox& CssBox::CreateBox(CssBox& parent) {
    CssBox& box = parent.Add(std::make_unique<CssBox>(parent.Page()));
    box.InheritStyle(parent);
    return box;
}

std::unique_ptr<CssBox> CssBox::CreateBlock(std::shared_ptr<PageContext> page) {
    auto box = std::make_unique<CssBox>(std::move(page));
    box->Set(Display, "block");
    return box;
}

CssBox& CssBox::Add(std::unique_ptr<CssBox> child) {
    child->parent = this;
    return *boxes.emplace_back(std::move(child));
}

// --- Changes to a page

bool CssBox::IsWithin(const CssBox& other) const {
    return this == &other || (parent != nullptr && parent->IsWithin(other));
}

void CssBox::SetParentBox(CssBox& newParent) {
    if (parent == nullptr || newParent.IsWithin(*this)) {
        throw std::invalid_argument("The box can't be within that one");
    }
    Children& siblings = parent->boxes;
    const auto place = PlaceOf(siblings, *this);
    std::unique_ptr<CssBox> self = std::move(*place);
    siblings.erase(place);
    newParent.Add(std::move(self));
}

void CssBox::SetBeforeBox(const CssBox& before) {
    if (parent == nullptr || before.parent != parent) {
        throw std::invalid_argument("before box doesn't exist on parent");
    }
    const auto from = PlaceOf(parent->boxes, *this), to = PlaceOf(parent->boxes, before);
    if (from < to) {
        std::rotate(from, from + 1, to);
    } else {
        std::rotate(to, from, from + 1);
    }
}

void CssBox::SetAllBoxes(CssBox& fromBox) {
    if (IsWithin(fromBox)) throw std::invalid_argument("The boxes can't be within themselves");
    for (std::unique_ptr<CssBox>& box : std::exchange(fromBox.boxes, {})) Add(std::move(box));
}

void CssBox::SetText(SubString newText) {
    text = std::move(newText);
    words.clear();
}

void CssBox::ParseToWords() {
    words = text ? CutIntoWords(*this, text->Text()) : std::vector<CssRect>();
    layout.wordsSizeMeasured = false;
}

std::string_view CssBox::GetAttribute(std::string_view attribute, std::string_view otherwise) const {
    return tag ? tag->Get(attribute, otherwise) : otherwise;
}

// One that has an id and leads nowhere only marks a place.
bool CssBox::IsClickable() const {
    return IsNamed("a") && (!tag->HasAttribute("id") || tag->HasAttribute("href") || !DataCTA().empty());
}

bool CssBox::IsInline() const {
    const std::string_view display = Get(Display);
    return display == "inline" || display == "inline-block";
}

bool CssBox::IsFixed() const { return Get(Position) == "fixed" || (parent != nullptr && parent->IsFixed()); }

bool CssBox::IsSpaceOrEmpty() const {
    return std::all_of(words.begin(), words.end(), [](const CssRect& word) { return word.IsSpaces(); });
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
