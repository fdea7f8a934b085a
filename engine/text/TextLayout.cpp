/*
 * Places a text in a box and draws it. The constructor shapes the text, lets Fit choose lines and
 * a font size, and walks down the lines; AddLine puts the pieces of each from left to right,
 * AddGlyph turns them into quads, and SetCarets notes where a caret stands before each code point.
 * ShapedText is dropped afterwards, so CharacterAt, CaretAt and Draw work from the glyphs and
 * carets alone. Lines have to be added in reading order, because each one overwrites the carets
 * that the line before it left for the rest of the text.
 */
#include "engine/text/TextLayout.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/draw/Sprites.h"
#include "engine/text/Fonts.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/text/ShapedText.h"
#include "engine/text/TextLines.h"

namespace Engine {
namespace {

std::array<Vec2, 4> CornersOf(Rect area) {
    return {Vec2{area.x, area.y}, {area.x, area.Top()}, {area.Right(), area.Top()}, {area.Right(), area.y}};
}
// On pages y goes down.
std::array<Vec2, 4> CornersOnPage(Rect area) {
    return {Vec2{area.x, area.Top()}, {area.x, area.y}, {area.Right(), area.y}, {area.Right(), area.Top()}};
}

// Lines of a text and the size that they were made for.
struct Fitted {
    std::vector<TextLine> lines;
    float size;

    // Lines and edge are added up in ems and multiplied by the size at the end, so the same lines
    // can be measured at another size by changing that alone.
    Vec2 Size(const TextStyle& style) const {
        Vec2 filled;
        for (const TextLine& line : lines) {
            filled.x = std::max(filled.x, line.width);
            filled.y += line.height * style.lineHeight;
        }
        // The edge needs room as well.
        if (style.edge) filled.x += 2 * style.edgeWidth;
        return filled * size;
    }
    // One line is never too high; of more, the room below the last isn't needed.
    float HeightNeeded(const TextStyle& style) const {
        // Two lines of height 1 with line height 1.2 at size 40 fill 96, but need only 96 - 0.2 *
        // 40 = 88. A line height below 1 takes nothing off.
        return lines.size() == 1 ? 0 : Size(style).y - std::max(style.lineHeight - 1, 0.0f) * size;
    }
};

// Centred lines look best when they are about equally long.
void Balance(Fitted& fitted, TextLines& lines, float width) {
    constexpr std::size_t most = 4;
    if (fitted.lines.size() < 2 || fitted.lines.size() > most) return;
    float tooNarrow = 0;
    // Halves its way to the narrowest width that keeps the number of lines. From a width of 20 it
    // tries 10, then 15 if that gave more lines or none at all, else 5. Six steps come within a
    // 64th of the first width, and the last try that worked stays.
    for (int i = 0; i < 6; ++i) {
        const float tried = (tooNarrow + width) / 2;
        auto balanced = lines.Broken(tried, false);
        if (balanced && balanced->size() == fitted.lines.size()) {
            fitted.lines = std::move(*balanced);
            width = tried;
        } else {
            tooNarrow = tried;
        }
    }
}

// Tries in turn the unbroken text at full size, the same shrunk, broken lines at ever smaller
// sizes, and at last lines broken by force.
Fitted Fit(const ShapedText& text, const TextStyle& style, Vec2 room) {
    // A box without width or height has yet to get its place.
    constexpr float endless = std::numeric_limits<float>::infinity();
    if (room.x <= 0) room.x = endless;
    if (room.y <= 0) room.y = endless;
    TextLines lines(text);
    Fitted whole{lines.Unbroken(), style.size};
    // For a single line HeightNeeded is 0 and the last quotient infinite, so only the width
    // counts. The 1 in the list keeps text from growing, and makes the comparison below exact.
    const float share = std::min({1.0f, room.x / whole.Size(style).x, room.y / whole.HeightNeeded(style)});
    if (share == 1) return whole;

    const float smallest =
        style.smallestSize > 0 ? std::min(style.smallestSize, style.size) : style.size * 0.75f;
    // With size 40 and no smallest size given, the limit is 30. A text a quarter too wide gets
    // share 0.8 and stays unbroken at 32; at share 0.6 it would be 24, so it is broken instead.
    // Without wrapping it shrinks however far it must.
    if (!style.wrap || (share * style.size >= smallest && !style.wrapsFirst)) {
        whole.size *= share;
        return whole;
    }
    const float edge = style.edge ? 2 * style.edgeWidth : 0;
    // Small letters are better than a word torn apart or a line outside the box, but there are limits.
    for (float size = style.size; size > smallest / 2; size *= 0.95f) {
        // Lines are measured in ems, so the room is too, less the edge on both sides. A smaller
        // size thus gives more room to each line.
        const float width = room.x / size - edge;
        auto broken = lines.Broken(width, false);
        if (!broken) continue;
        Fitted fitted{std::move(*broken), size};
        if (fitted.HeightNeeded(style) > room.y) continue;
        if (style.align == TextAlign::Center) Balance(fitted, lines, width);
        return fitted;
    }
    // Here the height is no longer checked, so the text may stick out of the box.
    return {*lines.Broken(room.x / smallest - edge, true), smallest};
}

// The pieces of a line from left to right.
std::vector<std::size_t> Arrange(const ShapedText& text, const TextLine& line) {
    std::vector<std::size_t> order;
    order.reserve(line.end - line.begin);
    std::uint8_t deepest = 0;
    for (std::size_t i = line.begin; i < line.end; ++i) {
        order.push_back(i);
        deepest = std::max(deepest, text.pieces[i].level);
    }
    // From the deepest change of direction outwards, each stretch is turned round.
    for (std::uint8_t level = deepest; level > 0; --level) {
        const auto isInside = [&](std::size_t piece) { return text.pieces[piece].level >= level; };
        for (auto from = order.begin(); (from = std::find_if(from, order.end(), isInside)) != order.end();) {
            const auto to = std::find_if_not(from, order.end(), isInside);
            std::reverse(from, to);
            from = to;
        }
    }
    return order;
}

}  // namespace

TextLayout::TextLayout(std::string_view markedText, const TextStyle& style, Rect box) : style(style) {
    const ShapedText text(markedText, style);
    const Fitted fitted = Fit(text, style, box.Size());
    fontSize = fitted.size;
    size = fitted.Size(style);
    lines = static_cast<int>(fitted.lines.size());
    glyphs.reserve(text.pieces.size());
    // One caret before each code point and one behind the last.
    carets.resize(text.text.plain.size() + 1);

    // Negative when the text is higher than the box; in the middle it then sticks out equally
    // above and below.
    const float spare = box.height - size.y;
    float top = box.Top();
    if (style.anchor == TextAnchor::Middle) top -= spare / 2;
    if (style.anchor == TextAnchor::Bottom) top -= spare;
    const float capitals = Fonts::Current().Own(style.weight).CapitalHeight() * fontSize;
    const float edge = style.edge ? style.edgeWidth * fontSize : 0;
    for (const TextLine& line : fitted.lines) {
        const float height = line.height * style.lineHeight * fontSize;
        const float rest = box.width - line.width * fontSize;
        // The width of a line leaves out the edge, so at either side the text moves in by it. In
        // the centre both edges cancel out.
        const float left = style.align == TextAlign::Left    ? edge
                           : style.align == TextAlign::Right ? rest - edge
                                                             : rest / 2;
        // The baseline is set so that capitals stand in the middle of the line. With a height of
        // 48 and capitals of 28 it lies 38 below the top, which leaves 10 above the capitals and
        // 10 below.
        AddLine(text, line, {box.x + left, top - (height + capitals * line.size) / 2});
        top -= height;
    }
}

void TextLayout::AddLine(const ShapedText& text, const TextLine& line, Vec2 start) {
    std::vector<float> lefts(line.end - line.begin);
    float x = start.x;
    for (const std::size_t i : Arrange(text, line)) {
        AddGlyph(text, i, {x, start.y});
        // Kept in reading order, although the loop goes from left to right, because SetCarets
        // walks the text as it is read.
        lefts[i - line.begin] = x;
        x += text.pieces[i].advance * fontSize;
    }
    SetCarets(text, line, start, lefts);
}

void TextLayout::AddGlyph(const ShapedText& text, std::size_t place, Vec2 at) {
    const ShapedText::Piece& piece = text.pieces[place];
    const MarkedText::Span& span = text.text.spans[piece.span];
    // The area of a letter is in ems of its font and still needs the size of the span. Advances
    // and offsets have it in them already and take fontSize alone.
    const float letterSize = span.size * fontSize;
    Glyph glyph;
    if (piece.letter) {
        const Rect& area = piece.letter->area;
        at += piece.offset * fontSize;
        glyph.area = {at.x + area.x * letterSize, at.y + area.y * letterSize, area.width * letterSize,
                      area.height * letterSize};
        glyph.letter = piece.letter;
        glyph.color = span.color.value_or(style.color);
    } else if (!span.picture.Empty()) {
        const Sprite& picture = Sprites::Current().Get(span.picture);
        const float capitals = Fonts::Current().Own(style.weight).CapitalHeight() * letterSize;
        const float scale = ShapedText::pictureHeight * letterSize / picture.size.y;
        // Centred on the capitals: at 40 with capitals of 28, a picture 40 high begins 6 below the
        // baseline.
        const float bottom = at.y + (capitals - picture.size.y * scale) / 2;
        glyph.area = {at.x + picture.trimmed.x * scale, bottom + picture.trimmed.y * scale,
                      picture.trimmed.width * scale, picture.trimmed.height * scale};
        glyph.picture = span.picture;
        // A picture takes only the alpha from the style, so that it fades along with the text but
        // keeps its own colours.
        glyph.color = Color{}.WithAlpha(style.color.a);
    } else {
        // Blanks need no quad. Their advance still counts in AddLine, and they have carets.
        return;
    }
    glyph.corners = CornersOf(glyph.area);
    glyph.character = piece.character;
    glyphs.push_back(glyph);
}

void TextLayout::SetCarets(const ShapedText& text, const TextLine& line, Vec2 start,
                           const std::vector<float>& lefts) {
    const auto& pieces = text.pieces;
    const float middle =
        start.y + Fonts::Current().Own(style.weight).CapitalHeight() * line.size * fontSize / 2;
    std::size_t character = line.firstCharacter;
    // Where reading starts: at the right end if the line runs from right to left.
    float x = line.isRightToLeft ? start.x + line.width * fontSize : start.x;
    for (std::size_t i = line.begin; i < line.end;) {
        // Several letters may share a piece, and several pieces a letter.
        const std::size_t shared = pieces[i].character;
        float left = lefts[i - line.begin], right = left;
        const bool isRightToLeft = pieces[i].level % 2 == 1;
        // Gathers all pieces of one letter, such as a base and its accents, so that the caret goes
        // around them together.
        for (; i < line.end && pieces[i].character == shared; ++i) {
            left = std::min(left, lefts[i - line.begin]);
            right = std::max(right, lefts[i - line.begin] + pieces[i].advance * fontSize);
        }
        // What the pieces stand for ends where the next begins. With "fi" joined in one piece 10
        // wide, end - shared is 2, and the caret before the i stands 5 from the left.
        const std::size_t end = i < line.end ? pieces[i].character : line.endCharacter;
        while (character < shared) carets[character++] = {x, middle};
        // A piece that runs from right to left is entered at its right side and left at its left
        // one.
        const float from = isRightToLeft ? right : left;
        x = isRightToLeft ? left : right;
        for (; character < end; ++character) {
            const float share = static_cast<float>(character - shared) / static_cast<float>(end - shared);
            carets[character] = {Mix(from, x, share), middle};
        }
    }
    // The lines below put theirs in place of these.
    std::fill(carets.begin() + character, carets.end(), Vec2{x, middle});
}

std::size_t TextLayout::CharacterAt(Vec2 point) const {
    // Pairs compare by their first part, and the distance across only decides within a line. Of
    // carets in the same place the first is taken.
    const auto nearest = std::ranges::min_element(carets, {}, [point](Vec2 caret) {
        // Lines first: carets of one line share their height.
        return std::pair(std::abs(caret.y - point.y), std::abs(caret.x - point.x));
    });
    return nearest == carets.end() ? 0 : nearest - carets.begin();
}

Vec2 TextLayout::CaretAt(std::size_t character) const {
    // Places beyond the text give the caret behind its last letter.
    return carets.empty() ? Vec2{} : carets[std::min(character, carets.size() - 1)];
}

Vec2 TextLayout::Measure(std::string_view markedText, const TextStyle& style) {
    const ShapedText text(markedText, style);
    // No box is involved, so nothing is shrunk or wrapped to fit.
    const Fitted whole{TextLines(text).Unbroken(), style.size};
    return whole.Size(style);
}

void TextLayout::Draw(DrawList& list, const Placement& place, Color tint) const {
    GlyphAtlas& atlas = GlyphAtlas::Current();
    const auto draw = [&](const Glyph& glyph, const std::array<Vec2, 4>& corners, Color color, float beyond) {
        // This makes the picture if the letter has none on the pages yet, so the first drawing of
        // a letter costs more than later ones.
        const Letter::Place& picture = atlas.Find(*glyph.letter);
        list.AddQuad(place, corners, CornersOnPage(picture.texture), picture.page, {color * tint, false},
                     DrawList::Kind::Letters, GlyphAtlas::Weight(beyond + glyph.letter->bolder));
    };
    // With a tint of alpha 0.5 the edge gets half its alpha here and half again in draw, a quarter
    // in all.
    if (style.edge) {
        // An edge lies there twice and shines through what fades, so it has to fade faster.
        const Color edge = style.edge->WithAlpha(style.edge->a * tint.a);
        // Under all letters at once, so that no edge cuts into a neighbour.
        for (const Glyph& glyph : glyphs) {
            // Pictures have no edge.
            if (!glyph.letter) continue;
            if (style.edgeDrop > 0) {
                // A copy of the corners as they are now, so that a letter that was moved takes its
                // lower edge along. It is drawn first and lies under the edge proper.
                std::array<Vec2, 4> lower = glyph.corners;
                for (Vec2& corner : lower) corner.y -= style.edgeDrop * fontSize;
                draw(glyph, lower, edge, style.edgeWidth);
            }
            draw(glyph, glyph.corners, edge, style.edgeWidth);
        }
    }
    for (const Glyph& glyph : glyphs) {
        if (glyph.letter) {
            // The ink ends at the outline here, apart from what the letter's own thickening adds
            // in draw.
            draw(glyph, glyph.corners, glyph.color, 0);
        } else {
            const Sprite& picture = Sprites::Current().Get(glyph.picture);
            list.AddQuad(place, glyph.corners, CornersOnPage(picture.texture), picture.page,
                         {glyph.color * tint, false});
        }
    }
}

}  // namespace Engine
