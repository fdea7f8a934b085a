#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "liveops/html/css/CssData.h"
#include "liveops/html/dom/CssBox.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

struct StyledPage {
    std::unique_ptr<CssBox> root;
    // The rules that the page brought along.
    std::shared_ptr<const CssData> styles;
};

// Turns a page into boxes that know how they look, and cuts their texts into words. `media` is what the page
// is shown on, as CssParser::ParseStyleSheet has it. The page's own rules win over those of the base. Those
// of linked sheets are its own, too, and come before what it writes itself.
StyledPage GenerateCssTree(std::string html,
                           const std::shared_ptr<const CssData>& baseCssData = CssData::Default(),
                           std::string_view media = "all", std::shared_ptr<PageContext> page = nullptr,
                           CssData linked = {});

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
