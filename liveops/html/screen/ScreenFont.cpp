#include "liveops/html/screen/ScreenFont.h"

#include <cmath>

#include "engine/core/Text.h"
#include "engine/text/Fonts.h"
#include "engine/text/ShapedText.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

constexpr int usualWeight = 500, boldWeight = 800;
constexpr double pixelsPerPoint = 4.0 / 3;
// In ems. The font itself asks for more room above and below, for signs that pages hardly have; these are as
// in the fonts that pages are made with.
constexpr double ascent = 0.928, descent = 0.236, underline = 0.09;
// How far the upper end of a slanted letter leans over, in shares of its height.
constexpr float slant = 0.2f;

double SumOf(const Engine::ShapedText& text) {
    double width = 0;
    for (const Engine::ShapedText::Piece& piece : text.pieces) width += piece.advance;
    return width;
}

// Where a layout without a box has set the letters.
float BaselineOf(const Engine::TextStyle& style) {
    return -(style.lineHeight + Engine::Fonts::Current().Own(style.weight).CapitalHeight()) * style.size / 2;
}

}  // namespace

ScreenFont::ScreenFont(double size, RFontStyle fontStyle)
    : points(size),
      isSlanted(Has(fontStyle, RFontStyle::Italic)) {
    style.weight = Has(fontStyle, RFontStyle::Bold) ? boldWeight : usualWeight;
    style.size = static_cast<float>(size * pixelsPerPoint);
    style.align = Engine::TextAlign::Left;
    style.anchor = Engine::TextAnchor::Top;
    style.wrap = false;
    style.marks = false;
}

double ScreenFont::Ascent() const { return std::round(ascent * style.size); }
double ScreenFont::Height() const { return Ascent() + std::round(descent * style.size); }
double ScreenFont::UnderlineOffset() const { return Ascent() + underline * style.size; }
double ScreenFont::GetWhitespaceWidth(RGraphics&) const { return WidthOf(" "); }

const ScreenFont::SetText& ScreenFont::Set(std::string_view text) const {
    constexpr std::size_t most = 4000;
    const std::string key(text);
    if (const auto known = kept.find(key); known != kept.end()) return known->second;
    if (kept.size() >= most) kept.clear();
    SetText set{Engine::TextLayout(text, style, {}), SumOf(Engine::ShapedText(text, style)) * style.size};
    if (isSlanted) {
        for (Engine::TextLayout::Glyph& glyph : set.layout.Glyphs()) {
            // About the line that letters stand on.
            for (Engine::Vec2& corner : glyph.corners) corner.x += (corner.y - BaselineOf(style)) * slant;
        }
    }
    return kept.emplace(key, std::move(set)).first->second;
}

double ScreenFont::WidthOf(std::string_view text) const { return Set(text).width; }

TextFit ScreenFont::Fit(std::string_view text, double maxWidth) const {
    const Engine::ShapedText shaped(text, style);
    const std::u32string letters = Engine::ToCodePoints(text);
    double width = 0;
    for (const Engine::ShapedText::Piece& piece : shaped.pieces) {
        const double next = width + piece.advance * style.size;
        if (next > maxWidth) {
            return {Engine::ToUtf8(std::u32string_view(letters).substr(0, piece.character)).size(), width};
        }
        width = next;
    }
    return {text.size(), width};
}

void ScreenFont::Draw(Engine::DrawList& list, const Engine::Placement& page, RPoint point,
                      std::string_view text, Engine::Color color) const {
    const float baseline = static_cast<float>(-point.y - Ascent());
    Engine::Placement place = page;
    place.origin = page.Point({static_cast<float>(point.x), baseline - BaselineOf(style)});
    Set(text).layout.Draw(list, place, color);
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
