#pragma once

#include <string>

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

class CssBox;
class CssRect;

// As somebody would type it: paragraphs apart, cells side by side.
std::string GetSelectedPlainText(const CssBox& root);

// The part of a word that is selected, with the gaps beside it if that reaches them.
std::string SelectedPartOf(const CssRect& word);

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
