#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "liveops/html/css/CssData.h"
#include "liveops/html/dom/CssBox.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// Tells which rules of style sheets are for an element. Whoever goes through a page enters each element, then
// those within it, and leaves it again.
class RuleFinder {
public:
    explicit RuleFinder(std::vector<const CssData*> sheets) : sheets(std::move(sheets)) {}

    void Enter(const CssBox& element);
    void Leave() { entered.pop_back(); }

    using Take = std::function<void(const CssDeclarations&)>;
    // Calls with what each rule says for the element that was entered last, and what counts more comes later:
    // of each sheet the rules for all elements, for its name, its classes and its id.
    void ForEachRule(const Take& take) const;

private:
    // What rules can call an element by, in small letters.
    struct Names {
        std::string tag, id;
        std::vector<std::string> classes;
        // Of these and of the names of all elements around, a few bits each.
        std::uint64_t hints = 0;
        bool isLink = false;
    };

    void ForEachOf(const std::vector<CssBlock>& blocks, const Take& take) const;
    // Whether the elements around are those that the rule asks for.
    bool Matches(const CssBlock& block) const;
    static bool IsCalled(const Names& names, std::string_view elementClass);

    std::vector<const CssData*> sheets;
    // From the outermost.
    std::vector<Names> entered;
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
