#pragma once

#include <string>

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

class CssBox;
class CssData;

// What to write of an element's looks.
enum class HtmlGenerationStyle {
    None,      // what the page writes
    Inline,    // what its style sheets say for the element, within the element itself
    InHeader,  // what the page writes, and its style sheets once at the beginning
};

// Turns a page back into text: all of it, or what is selected with the elements around.
std::string GenerateHtml(const CssBox& root, const CssData& styles, HtmlGenerationStyle style,
                         bool onlySelected);

// How a page was understood: its boxes, one within the other, with the number of words in each.
std::string GenerateBoxTree(const CssBox& root);

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
