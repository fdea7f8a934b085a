/*
 * Makes each measure of a font that has none throw std::logic_error, so that layout doesn't go on
 * with made-up numbers.
 */
#include "liveops/html/values/RFont.h"

#include <stdexcept>

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

// Being noreturn, it lets the functions below end without returning their double.
[[noreturn]] void NobodyMeasures() { throw std::logic_error("This font has no measures"); }

}  // namespace

double RFontImpl::Height() const { NobodyMeasures(); }
double RFontImpl::Ascent() const { NobodyMeasures(); }
double RFontImpl::UnderlineOffset() const { NobodyMeasures(); }
double RFontImpl::LeftPadding() const { NobodyMeasures(); }
double RFontImpl::GetWhitespaceWidth(RGraphics&) const { NobodyMeasures(); }

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
