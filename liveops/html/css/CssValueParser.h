#pragma once

#include <string_view>

#include "liveops/html/css/CssLength.h"
#include "liveops/html/values/RColor.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

class CssBoxProperties;

// Turns the values of style sheets into numbers and colours. What can't be read is 0.
namespace CssValueParser {

// A plain number, or the share of `hundredPercent` that a percentage asks for.
double ParseNumber(std::string_view number, double hundredPercent);

// In pixels. A number without a unit counts `otherwise`, and nothing if that is none.
double ParseLength(std::string_view length, double hundredPercent, const CssBoxProperties& box,
                   CssUnit otherwise = CssUnit::None);
// As the sizes of fonts are counted: a pixel is three quarters of a point. `parentSize` is both an em and all
// of a percentage.
double ParseFontSize(std::string_view length, double parentSize, const CssBoxProperties& box);
// "thin", "medium" and "thick" are lengths as well.
double GetActualBorderWidth(std::string_view width, const CssBoxProperties& box);

// Whether a style sheet may set it as a width or height: a number with any two letters or a % behind it.
bool IsValidLength(std::string_view length);

// #rgb, #rrggbb, rgb(), rgba() or a name. Empty for what is none, and for "transparent".
RColor ParseColor(std::string_view text);

}  // namespace CssValueParser
}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
