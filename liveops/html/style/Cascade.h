#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "liveops/html/css/CssData.h"
#include "liveops/html/dom/CssBox.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// Gives the boxes of a page their style. For each it is, one over the other: what it takes from its parent,
// the rules of every sheet for all elements, for its name, its classes and its id, its attributes, and its
// own "style". Later sheets count more than earlier ones.
class Cascade {
public:
    explicit Cascade(std::vector<std::shared_ptr<const CssData>> sheets) : sheets(std::move(sheets)) {}

    void Apply(CssBox& root);

private:
    // What rules can call an element by, in small letters.
    struct Names {
        std::string tag, id;
        std::vector<std::string> classes;
        // Of these and of the names of all elements around, a few bits each.
        std::uint64_t hints = 0;
    };

    void ApplyRules(CssBox& box, const Names& names) const;
    void ApplyRules(CssBox& box, const std::vector<CssBlock>& blocks) const;
    Names NamesOf(const CssBox& box) const;
    // Whether the elements around are those that the rule asks for.
    bool Matches(const CssBlock& block) const;
    static bool IsCalled(const Names& names, std::string_view elementClass);

    std::vector<std::shared_ptr<const CssData>> sheets;
    // From the outermost to the one that is getting its style.
    std::vector<Names> around;
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
