#pragma once

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

class CssBox;

// Where something shall begin that wants to begin at `top`: on the next page, if it would lie on the edge of
// this one and is no higher than a page. On a screen there is one endless page.
double KeepOnPage(const CssBox& box, double top, double height);

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
