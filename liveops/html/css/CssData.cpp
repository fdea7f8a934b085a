/*
 * Files rules by the class of elements they are for and merges those whose conditions are equal.
 * Add goes through AddCssBlock too, which keeps the rules of a class, their places and the order
 * of classes in step. Within a class, rules without surrounding elements go to the front and the
 * others to the end.
 */
#include "liveops/html/css/CssData.h"

#include <utility>

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

// Every element of a class is held against all rules for it. Nobody writes so many; a sheet made to keep the
// game busy does.
constexpr std::size_t mostRulesOfClass = 500;

// Equal for rules with the same conditions.
std::string ConditionsOf(const CssBlock& block) {
    // For "div > ul li" this gives " ul>div", with a colon in front under hover.
    std::string conditions = block.hover ? ":" : "";
    for (const CssBlockSelectorItem& item : block.selectors) {
        conditions += item.directParent ? '>' : ' ';
        conditions += item.elementClass;
    }
    return conditions;
}

}  // namespace

void CssData::AddCssBlock(CssBlock block) {
    auto known = rules.find(block.elementClass);
    if (known == rules.end()) {
        classes.push_back(block.elementClass);
        known = rules.try_emplace(block.elementClass).first;
    }
    auto& [blocks, places] = known->second;
    std::string conditions = ConditionsOf(block);
    if (const auto same = places.find(conditions); same != places.end()) {
        // Merging keeps the earlier rule's place, and still happens when the class is full.
        blocks[same->second].properties.Merge(block.properties);
        return;
    }
    if (blocks.size() >= mostRulesOfClass) return;
    std::size_t place = blocks.size();
    if (block.selectors.empty()) {
        place = 0;
        // Inserting at the front moves all other rules up by one; with their old places, later
        // rules would merge into the wrong ones.
        for (auto& [other, at] : places) ++at;
    }
    blocks.insert(blocks.begin() + static_cast<std::ptrdiff_t>(place), std::move(block));
    places.emplace(std::move(conditions), place);
}

void CssData::Add(const CssData& other) {
    for (const std::string& elementClass : other.classes) {
        for (const CssBlock& block : other.GetCssBlock(elementClass)) AddCssBlock(block);
    }
}

const std::vector<CssBlock>& CssData::GetCssBlock(std::string_view elementClass) const {
    static const std::vector<CssBlock> none;
    const auto found = rules.find(elementClass);
    return found == rules.end() ? none : found->second.blocks;
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
