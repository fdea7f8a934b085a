/*
 * Turns a shaped text into lines, each a range of the text's pieces with its width, its largest
 * size and its height. Unbroken makes one line of each paragraph. Broken fills lines piece by
 * piece and goes back to the last place where FindBreaks lets a line begin. Both leave the
 * measuring to Line, which needs the paragraph to know the ends and the direction.
 */
#include "engine/text/TextLines.h"

#include <unicode/brkiter.h>
#include <unicode/uchar.h>

#include <algorithm>
#include <memory>

#include "engine/text/ShapedText.h"

namespace Engine {
namespace {

// Widths that were computed the other way round mustn't break a line for want of a hair.
constexpr float tolerance = 1e-3f;

// Null when the iterator couldn't be made. Each thread has its own, as setText and next change its
// state.
icu::BreakIterator* LineBreaks() {
    // The rules are those of all languages; reading them takes longer than setting many texts.
    static thread_local const std::unique_ptr<icu::BreakIterator> breaks = [] {
        UErrorCode status = U_ZERO_ERROR;
        return std::unique_ptr<icu::BreakIterator>(
            icu::BreakIterator::createLineInstance(icu::Locale::getRoot(), status));
    }();
    return breaks.get();
}

// "Power-up" stays whole: only a hyphen before a blank or a number ends a line.
bool IsInsideWord(const std::u32string& text, std::size_t place) {
    // In "Power-up" the place 6 has the hyphen before it and the letters "r" and "u" around that,
    // so the break is dropped. In "A-4" the "4" is no letter, and a break there stands.
    return place >= 2 && place < text.size() && text[place - 1] == U'-' &&
           u_isalpha(static_cast<UChar32>(text[place - 2])) && u_isalpha(static_cast<UChar32>(text[place]));
}

}  // namespace

void TextLines::FindBreaks() {
    const auto& pieces = text.pieces;
    // Sized before anything can fail: without an iterator no piece may begin a line, and Broken
    // sees by the size that it needn't look again.
    mayBegin.assign(pieces.size(), false);
    icu::BreakIterator* breaks = LineBreaks();
    if (!breaks) return;
    const std::u32string& plain = text.text.plain;
    const auto units = icu::UnicodeString::fromUTF32(reinterpret_cast<const UChar32*>(plain.data()),
                                                     static_cast<int>(plain.size()));
    breaks->setText(units);
    std::size_t piece = 0;
    int unit = 0, character = 0;
    for (int next = breaks->first(); next != icu::BreakIterator::DONE; next = breaks->next()) {
        // The iterator counts UTF-16 units, the pieces count code points. An emoji beyond the
        // first plane moves `unit` by 2 and `character` by 1.
        character += units.countChar32(unit, next - unit);
        unit = next;
        if (IsInsideWord(plain, static_cast<std::size_t>(character))) continue;
        while (piece < pieces.size() && static_cast<int>(pieces[piece].character) < character) ++piece;
        // A break inside a piece, as within a ligature, finds no piece that starts there and is
        // passed over.
        if (piece < pieces.size() && static_cast<int>(pieces[piece].character) == character)
            mayBegin[piece] = true;
    }
}

TextLine TextLines::Line(std::size_t begin, std::size_t end, std::size_t paragraph) const {
    const ShapedText::Paragraph& within = text.paragraphs[paragraph];
    const auto& pieces = text.pieces;
    // At a paragraph's ends its own characters are taken, as `begin` or `end` may lie past the
    // last piece there. Odd levels run from right to left.
    TextLine line{begin, end, begin == within.begin ? within.firstCharacter : pieces[begin].character,
                  end == within.end ? within.endCharacter : pieces[end].character, within.level % 2 == 1};
    if (begin == end) line.height = 1;
    for (std::size_t i = begin; i < end; ++i) {
        const MarkedText::Span& span = text.text.spans[pieces[i].span];
        line.width += pieces[i].advance;
        // The first piece replaces the default of 1, so a line of small letters alone comes out
        // smaller than that.
        line.size = i == begin ? span.size : std::max(line.size, span.size);
        line.height = std::max(line.height, span.size * span.lineHeight);
    }
    return line;
}

std::vector<TextLine> TextLines::Unbroken() const {
    std::vector<TextLine> lines;
    lines.reserve(text.paragraphs.size());
    for (std::size_t i = 0; i < text.paragraphs.size(); ++i)
        lines.push_back(Line(text.paragraphs[i].begin, text.paragraphs[i].end, i));
    return lines;
}

std::optional<std::vector<TextLine>> TextLines::Broken(float width, bool inWords) {
    if (mayBegin.size() != text.pieces.size()) FindBreaks();
    const auto& pieces = text.pieces;
    std::vector<TextLine> lines;
    for (std::size_t p = 0; p < text.paragraphs.size(); ++p) {
        const std::size_t last = text.paragraphs[p].end;
        std::size_t begin = text.paragraphs[p].begin, lastChance = begin;
        float filled = 0;
        for (std::size_t i = begin; i < last; ++i) {
            if (mayBegin[i]) lastChance = i;
            filled += pieces[i].advance;
            // Blanks may stick out, as nobody sees them.
            if (filled <= width + tolerance || pieces[i].isBlank || i == begin) continue;
            // With five pieces "aa bb" of width 1 each and room for 3, the second "b" would be the
            // fifth; already the first one overflows, and as a line may begin there, the next line
            // starts with it.
            std::size_t next = lastChance;
            if (next == begin) {
                if (!inWords) return std::nullopt;
                // Breaks before the piece that overflowed, but steps back over pieces of the same
                // character, which stay together. At least one piece remains in the line, so the
                // loop gets on.
                next = i;
                while (next > begin + 1 && pieces[next].character == pieces[next - 1].character) --next;
            }
            std::size_t end = next;
            while (end > begin && pieces[end - 1].isBlank) --end;
            lines.push_back(Line(begin, end, p));
            begin = lastChance = next;
            filled = 0;
            // The loop's increment leads to `next`, whose pieces are measured again for the new
            // line.
            i = next - 1;
        }
        lines.push_back(Line(begin, last, p));
    }
    return lines;
}

}  // namespace Engine
