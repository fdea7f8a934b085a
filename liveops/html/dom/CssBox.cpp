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

auto PlaceOf(const CssBox::Children& boxes, const CssBox& box) {
    const auto place = std::find_if(boxes.begin(), boxes.end(),
                                    [&](const std::unique_ptr<CssBox>& each) { return each.get() == &box; });
    if (place == boxes.end()) throw std::invalid_argument("before box doesn't exist on parent");
    return place;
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

CssBox& CssBox::CreateBox(CssBox& parent, std::optional<HtmlTag> tag, const CssBox* before) {
    CssBox& box = parent.Add(std::make_unique<CssBox>(parent.Page(), std::move(tag)), before);
    box.InheritStyle(parent);
    return box;
}

CssBox& CssBox::CreateBlock(CssBox& parent, std::optional<HtmlTag> tag, const CssBox* before) {
    CssBox& box = CreateBox(parent, std::move(tag), before);
    box.Set(Display, "block");
    return box;
}

std::unique_ptr<CssBox> CssBox::CreateBlock(std::shared_ptr<PageContext> page) {
    auto box = std::make_unique<CssBox>(std::move(page));
    box->Set(Display, "block");
    return box;
}

CssBox& CssBox::Add(std::unique_ptr<CssBox> child, const CssBox* before) {
    const auto place = before == nullptr ? boxes.end() : PlaceOf(boxes, *before);
    child->parent = this;
    return **boxes.insert(place, std::move(child));
}

std::unique_ptr<CssBox> CssBox::Take(const CssBox& child) {
    const auto place = boxes.begin() + (PlaceOf(boxes, child) - boxes.cbegin());
    std::unique_ptr<CssBox> taken = std::move(*place);
    boxes.erase(place);
    taken->parent = nullptr;
    return taken;
}

void CssBox::SetAllBoxes(CssBox& fromBox) {
    for (std::unique_ptr<CssBox>& box : fromBox.boxes) {
        box->parent = this;
        boxes.push_back(std::move(box));
    }
    fromBox.boxes.clear();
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

bool CssBox::IsClickable() const { return IsNamed("a") && !tag->HasAttribute("id"); }

bool CssBox::IsInline() const {
    const std::string_view display = Get(Display);
    return display == "inline" || display == "inline-block";
}

bool CssBox::IsFixed() const { return Get(Position) == "fixed" || (parent != nullptr && parent->IsFixed()); }

bool CssBox::IsSpaceOrEmpty() const {
    return std::all_of(words.begin(), words.end(), [](const CssRect& word) { return word.IsSpaces(); });
}

const CssBox& CssBox::ContainingBlock() const {
    const CssBox* box = this;
    while (box->parent != nullptr) {
        box = box->parent;
        const std::string_view display = box->Get(Display);
        if (display == "block" || display == "list-item" || display == "table" || display == "table-cell")
            break;
    }
    return *box;
}
CssBox& CssBox::ContainingBlock() { return const_cast<CssBox&>(std::as_const(*this).ContainingBlock()); }

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
