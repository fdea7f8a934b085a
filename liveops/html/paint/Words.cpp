/*
 * Draws the words of a box, the ground behind selected ones and the lines under, over or through
 * text. Layout's places get the painting's offset just before drawing. PaintWords handles one
 * box's own words and hands selected ones to PaintSelected. Decorations come in two ways:
 * PaintDecoration works on one area of a box within a text, while PaintDecorations follows the
 * chain of blocks for a whole line.
 */
#include "liveops/html/paint/Words.h"

#include <algorithm>
#include <cmath>

#include "liveops/html/adapter/RGraphics.h"
#include "liveops/html/container/SelectionHandler.h"
#include "liveops/html/dom/CssBox.h"
#include "liveops/html/dom/DomUtils.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

constexpr RColor usualSelectionBackColor = RColor::FromBits(0xA93399FF);

// Selected words side by side lie on one ground, gaps included.
RRect GroundOf(const CssRect& word, const SelectionHandler::Part& part) {
    const CssLineBox* line = DomUtils::GetCssLineBoxByWord(word);
    // Start and end count from the word's left edge. An end given by the part lies inside the
    // word, so the gap behind it stays free.
    double end = part.end ? part.end->width : word.rectangle.width;
    if (!part.end && line != nullptr) {
        const auto place = std::ranges::find(line->words, &word);
        const auto next = place == line->words.end() ? place : std::next(place);
        if (next != line->words.end() && (*next)->selection != nullptr) {
            // A word at 10, 40 wide, with a selected one at 55 after it gets a ground 45 wide,
            // which closes the gap of 5. Where the next word lies to the left the difference is
            // negative, and the word's own width stays.
            end = std::max(end, (*next)->rectangle.x - word.rectangle.x);
        }
    }
    const double start = part.start ? part.start->width : 0;
    // The line's height rather than the word's, so that words of different sizes share an even
    // ground.
    const double top = line != nullptr ? line->area.y : word.rectangle.y;
    const double height = line != nullptr ? line->area.height : word.rectangle.height;
    return {word.rectangle.x + start, top, end - start, height};
}

// Needs a word with a selection. The ground comes first, as the letters go on top of it.
void PaintSelected(const Painting& painting, const CssBox& box, const CssRect& word) {
    const SelectionHandler::Part part = word.selection->PartOf(word);
    const RRect ground = GroundOf(word, part) + painting.offset;
    RGraphics& graphics = painting.graphics;
    graphics.DrawRectangle(SelectionBackColor(painting, false), ground);

    const auto draw = [&](RColor color) {
        graphics.DrawString(word.Text(), box.ActualFont(), color, word.rectangle.Location() + painting.offset,
                            word.rectangle.Size(), box.Get(CssProperty::Direction) == "rtl");
    };
    if (painting.selectionForeColor.IsEmpty()) return draw(box.ActualColor());
    if (!part.start && !part.end) return draw(painting.selectionForeColor);
    // A word selected in part is drawn twice in full, once outside the ground and once inside. The
    // letters keep their places, which drawing pieces of the text could shift. The first clip must
    // go before the second is set, or nothing would be left to draw in.
    graphics.PushClipExclude(ground);
    draw(box.ActualColor());
    graphics.PopClip();
    const RClip selected(graphics, ground);
    draw(painting.selectionForeColor);
}

// Pictures are none.
bool HasText(const CssBox& box, const RRect& area) {
    const auto isText = [&](const CssRect& word) {
        return !word.IsImage() && !word.IsLineBreak() && word.rectangle.IntersectsWith(area);
    };
    // Goes down through all boxes within, so text deep inside counts too.
    return std::ranges::any_of(box.Words(), isText) ||
           std::ranges::any_of(box.Boxes(), [&](const auto& child) { return HasText(*child, area); });
}

struct DecorationLine {
    std::string_view kind;
    const CssBox& box;

    // From the upper edge of its letters.
    double Height() const {
        const RFont& font = box.ActualFont();
        // Anything but the two kinds named here is drawn at the top as an overline, so callers ask
        // HasDecoration first.
        if (kind == "underline") return std::round(font.UnderlineOffset());
        return kind == "line-through" ? font.Height() / 2 : 0;
    }
    void Draw(const Painting& painting, double left, double right, double top) const {
        // The half puts the line in the middle of a row of pixels: a top of 100 and a font 20 high
        // give 110.5 for a line-through.
        const double y = top + Height() + 0.5;
        painting.graphics.DrawLine({box.ActualColor()}, RPoint{left, y} + painting.offset,
                                   RPoint{right, y} + painting.offset);
    }
};

}  // namespace

RColor SelectionBackColor(const Painting& painting, bool overPicture) {
    const RColor color = painting.selectionBackColor;
    constexpr int mostOverPicture = 180;
    if (color.IsEmpty()) return usualSelectionBackColor;
    // Over a picture an opacity of 255 comes down to 180, while 100 stays as it is.
    return overPicture && color.A() > mostOverPicture
               ? RColor::FromArgb(mostOverPicture, color.R(), color.G(), color.B())
               : color;
}

void PaintWords(const Painting& painting, const CssBox& box) {
    if (box.Words().empty()) return;
    const bool isRightToLeft = box.Get(CssProperty::Direction) == "rtl";
    const RFont& font = box.ActualFont();
    const RColor color = box.ActualColor();
    for (const CssRect& word : box.Words()) {
        if (word.IsLineBreak()) continue;
        const RRect area = word.rectangle + painting.offset;
        if (!area.IntersectsWith(painting.graphics.GetClip())) continue;
        if (word.selection != nullptr) {
            PaintSelected(painting, box, word);
        } else {
            painting.graphics.DrawString(word.Text(), font, color, area.Location(), area.Size(),
                                         isRightToLeft);
        }
    }
}

bool HasDecoration(const CssBox& box) {
    const std::string_view line = box.Get(CssProperty::TextDecoration);
    return line == "underline" || line == "overline" || line == "line-through";
}

void PaintDecoration(const Painting& painting, const CssBox& box, const RRect& area, bool isFirst,
                     bool isLast) {
    // An area with nothing but pictures gets no line.
    if (!HasText(box, area)) return;
    const DecorationLine line{box.Get(CssProperty::TextDecoration), box};
    // Border and padding at the sides are left out only where the box begins and ends. With 5 of
    // them on the left, an area from 10 to 110 has its line start at 15 if it is the first,
    // otherwise at 10.
    const double before = isFirst ? box.ActualBorderLeftWidth() + box.ActualPaddingLeft() : 0;
    const double behind = isLast ? box.ActualBorderRightWidth() + box.ActualPaddingRight() : 0;
    const double above = box.ActualBorderTopWidth() + box.ActualPaddingTop();
    line.Draw(painting, area.x + before, area.Right() - behind, area.y + above);
}

void PaintDecorations(const Painting& painting, const CssLineBox& line) {
    // Boxes upon it have lines of their own.
    if (std::ranges::all_of(line.words, &CssRect::IsImage)) return;
    // From the innermost block outwards, each with its own colour and font. The baseline less the
    // block's ascent is where its letters would begin: 100 less 15 gives 85, whatever the size of
    // the words on the line.
    for (auto decoration = painting.decorations; decoration != nullptr; decoration = decoration->around) {
        const CssBox& block = *decoration->block;
        const DecorationLine drawn{block.Get(CssProperty::TextDecoration), block};
        drawn.Draw(painting, line.area.x, line.area.Right(), line.baseline - block.ActualFont().Ascent());
    }
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
