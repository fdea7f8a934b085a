#pragma once

#include <utility>
#include <vector>

#include "liveops/html/style/RuleFinder.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// Gives the boxes of a page their style. For each it is, one over the other: what it takes from its parent,
// the rules of every sheet, its attributes, and its own "style". Later sheets count more than earlier ones.
class Cascade {
public:
    explicit Cascade(std::vector<const CssData*> sheets) : rules(std::move(sheets)) {}

    void Apply(CssBox& root);

private:
    RuleFinder rules;
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
