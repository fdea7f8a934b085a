#pragma once

#include <optional>

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

class CssBox;

// What layout asks about a box before it knows any sizes.

// It takes room among its neighbours.
bool IsInFlow(const CssBox& box);
bool IsTable(const CssBox& box);
// It begins below what is before it, and what follows begins below it.
bool IsBlockLevel(const CssBox& box);
// No lines come of what it holds.
bool HoldsOnlyBlocks(const CssBox& box);
// The width that its style says, unless that is a share of another one.
std::optional<double> WidthInPixels(const CssBox& box);

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
