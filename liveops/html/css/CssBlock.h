#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "liveops/html/css/CssProperty.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// What a rule says, in the order in which it was first said.
class CssDeclarations {
public:
    struct Declaration {
        CssProperty property;
        std::string value;
    };

    // Once more said, a property keeps its place and takes the later value.
    void Set(CssProperty property, std::string_view value);
    void Merge(const CssDeclarations& later);
    const std::string* Find(CssProperty property) const;

    bool Empty() const { return declarations.empty(); }
    auto begin() const { return declarations.begin(); }
    auto end() const { return declarations.end(); }

private:
    std::vector<Declaration> declarations;
    // Counted from 1; 0 for what isn't said.
    std::array<std::uint8_t, cssPropertyCount> places{};
};

// One of the elements that have to stand around the one that a rule is for.
struct CssBlockSelectorItem {
    // "div", ".name", "div.name", "#id"
    std::string elementClass;
    // It is the next one around, not any further out.
    bool directParent = false;

    friend bool operator==(const CssBlockSelectorItem&, const CssBlockSelectorItem&) = default;
};

// A rule for one class of elements.
struct CssBlock {
    // "p", ".name", "p.name", "#id" or "*"
    std::string elementClass;
    CssDeclarations properties;
    // From the nearest to the farthest.
    std::vector<CssBlockSelectorItem> selectors;
    // Of all their names.
    std::uint64_t hints = 0;
    // Only while somebody points at the element.
    bool hover = false;
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
