#include "liveops/html/style/RuleFinder.h"

#include <algorithm>
#include <utility>

#include "liveops/html/css/NameHints.h"
#include "liveops/html/text/Letters.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

void RuleFinder::Enter(const CssBox& element) {
    constexpr std::size_t mostClasses = 50;
    Names names{element.Tag()->Name(), ToSmall(element.GetAttribute("id"))};
    names.hints = (entered.empty() ? 0 : entered.back().hints) | HintOf(names.tag) | HintOf(names.id);
    names.isLink = element.Tag()->HasAttribute("href");
    std::string_view classes = Trim(element.GetAttribute("class"));
    while (!classes.empty() && names.classes.size() < mostClasses) {
        const std::size_t end = std::min(classes.find_first_of(" \t\r\n\f"), classes.size());
        names.classes.push_back(ToSmall(classes.substr(0, end)));
        names.hints |= HintOf(names.classes.back());
        classes = Trim(classes.substr(end));
    }
    entered.push_back(std::move(names));
}

void RuleFinder::ForEachRule(const Take& take) const {
    const Names& names = entered.back();
    for (const CssData* sheet : sheets) {
        ForEachOf(sheet->GetCssBlock("*"), take);
        ForEachOf(sheet->GetCssBlock(names.tag), take);
        for (const std::string& name : names.classes) {
            ForEachOf(sheet->GetCssBlock("." + name), take);
            ForEachOf(sheet->GetCssBlock(names.tag + "." + name), take);
        }
        if (!names.id.empty()) ForEachOf(sheet->GetCssBlock("#" + names.id), take);
    }
}

// Rules for "a" are for links, not for the places that links lead to.
void RuleFinder::ForEachOf(const std::vector<CssBlock>& blocks, const Take& take) const {
    for (const CssBlock& block : blocks) {
        const bool isForLinks = block.elementClass == "a" && block.selectors.empty();
        if (block.hover || (isForLinks && !entered.back().isLink) || !Matches(block)) continue;
        take(block.properties);
    }
}

bool RuleFinder::IsCalled(const Names& names, std::string_view elementClass) {
    if (elementClass.starts_with('#')) return names.id == elementClass.substr(1);
    const std::size_t point = elementClass.find('.');
    const std::string_view tag = elementClass.substr(0, point);
    if (!tag.empty() && tag != "*" && tag != names.tag) return false;
    if (point == std::string_view::npos) return true;
    const std::string_view name = elementClass.substr(point + 1);
    return std::find(names.classes.begin(), names.classes.end(), name) != names.classes.end();
}

// From the inside out. What was passed over isn't looked at again.
bool RuleFinder::Matches(const CssBlock& block) const {
    if (block.selectors.empty()) return true;
    auto element = entered.rbegin() + 1;
    if (element == entered.rend() || (block.hints & ~element->hints) != 0) return false;
    for (const CssBlockSelectorItem& item : block.selectors) {
        while (element != entered.rend() && !IsCalled(*element, item.elementClass)) {
            if (item.directParent) return false;
            ++element;
        }
        if (element == entered.rend()) return false;
        ++element;
    }
    return true;
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
