#include "liveops/html/style/Cascade.h"

#include <algorithm>
#include <array>
#include <functional>
#include <utility>

#include "liveops/html/css/CssParser.h"
#include "liveops/html/css/NameHints.h"
#include "liveops/html/style/PresentationalAttributes.h"
#include "liveops/html/text/Letters.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

// Of one element.
constexpr std::size_t mostClasses = 50;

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
        if (box.IsNamed(tag)) return value == display;
    }
    return true;
}

void AssignCssBlock(CssBox& box, const CssDeclarations& declarations) {
    for (const auto& [property, value] : declarations) {
        std::optional<std::string_view> text = value;
        if (value == "inherit" && box.ParentBox() != nullptr) text = box.ParentBox()->Find(property);
        if (IsStyleOnElementAllowed(box, property, text.value_or(""))) box.Set(property, text);
    }
}

}  // namespace

Cascade::Names Cascade::NamesOf(const CssBox& box) const {
    Names names{
        box.Tag()->Name(), ToSmall(box.GetAttribute("id")), {}, around.empty() ? 0 : around.back().hints};
    names.hints |= HintOf(names.tag) | HintOf(names.id);
    std::string_view classes = Trim(box.GetAttribute("class"));
    while (!classes.empty() && names.classes.size() < mostClasses) {
        const std::size_t end = std::min(classes.find_first_of(" \t\r\n\f"), classes.size());
        names.classes.push_back(ToSmall(classes.substr(0, end)));
        names.hints |= HintOf(names.classes.back());
        classes = Trim(classes.substr(end));
    }
    return names;
}

void Cascade::Apply(CssBox& box) {
    if (box.ParentBox() != nullptr) box.InheritStyle(*box.ParentBox());
    if (box.Tag() == nullptr) {
        for (const auto& child : box.Boxes()) Apply(*child);
        return;
    }
    Names names = NamesOf(box);
    ApplyRules(box, names);
    TranslateAttributes(box);
    if (const auto style = box.Tag()->Find("style"))
        AssignCssBlock(box, CssParser::ParseDeclarations(*style));

    around.push_back(std::move(names));
    for (const auto& child : box.Boxes()) Apply(*child);
    around.pop_back();
}

void Cascade::ApplyRules(CssBox& box, const Names& names) const {
    for (const std::shared_ptr<const CssData>& sheet : sheets) {
        ApplyRules(box, sheet->GetCssBlock("*"));
        ApplyRules(box, sheet->GetCssBlock(names.tag));
        for (const std::string& name : names.classes) {
            ApplyRules(box, sheet->GetCssBlock("." + name));
            ApplyRules(box, sheet->GetCssBlock(names.tag + "." + name));
        }
        if (!names.id.empty()) ApplyRules(box, sheet->GetCssBlock("#" + names.id));
    }
}

// Rules for "a" are for links, not for the places that links lead to.
void Cascade::ApplyRules(CssBox& box, const std::vector<CssBlock>& blocks) const {
    for (const CssBlock& block : blocks) {
        if (block.hover || !Matches(block)) continue;
        if (block.elementClass == "a" && block.selectors.empty() && !box.Tag()->HasAttribute("href"))
            continue;
        AssignCssBlock(box, block.properties);
    }
}

bool Cascade::IsCalled(const Names& names, std::string_view elementClass) {
    if (elementClass.starts_with('#')) return names.id == elementClass.substr(1);
    const std::size_t point = elementClass.find('.');
    const std::string_view tag = elementClass.substr(0, point);
    if (!tag.empty() && tag != "*" && tag != names.tag) return false;
    if (point == std::string_view::npos) return true;
    const std::string_view name = elementClass.substr(point + 1);
    return std::find(names.classes.begin(), names.classes.end(), name) != names.classes.end();
}

// From the inside out. What was passed over isn't looked at again.
bool Cascade::Matches(const CssBlock& block) const {
    if (block.selectors.empty()) return true;
    if (around.empty() || (block.hints & ~around.back().hints) != 0) return false;
    auto element = around.rbegin();
    for (const CssBlockSelectorItem& item : block.selectors) {
        while (element != around.rend() && !IsCalled(*element, item.elementClass)) {
            if (item.directParent) return false;
            ++element;
        }
        if (element == around.rend()) return false;
        ++element;
    }
    return true;
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
