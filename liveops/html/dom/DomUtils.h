#pragma once

#include <string_view>
#include <vector>

#include "liveops/html/values/Geometry.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

class CssBox;
class CssRect;
struct CssLineBox;

// Finds things on a page that has been laid out. Places are those of the page, before it scrolls.
namespace DomUtils {

// The innermost box that shows there; none beside all boxes.
CssBox* GetCssBox(CssBox& box, RPoint location);
// The link there.
CssBox* GetLinkBox(CssBox& box, RPoint location);
void GetAllLinkBoxes(CssBox& box, std::vector<CssBox*>& linkBoxes);
// By the id of its element, in any letters.
CssBox* GetBoxById(CssBox& box, std::string_view id);
// What a box covers: of one within a text, its part on the first line.
RRect FirstAreaOf(const CssBox& box);

// The line at that height: the last one that begins above it, and the innermost of those side by side.
const CssLineBox* GetCssLineBox(const CssBox& box, RPoint location);
// The word there; the gap behind a word belongs to it.
CssRect* GetCssBoxWord(const CssBox& box, RPoint location);
CssRect* GetCssBoxWord(const CssLineBox& line, RPoint location);
// The line that a word stands on; none for one that was never set.
const CssLineBox* GetCssLineBoxByWord(const CssRect& word);

}  // namespace DomUtils
}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
