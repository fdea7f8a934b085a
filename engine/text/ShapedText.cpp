/*
 * Turns a marked text into pieces in reading order: glyphs, blanks and pictures, each with its
 * advance. The constructor cuts the plain text at line ends, AddParagraph finds the levels of
 * direction and gathers code points into runs, AddRun has HarfBuzz shape each run, and AddPicture
 * puts in the pictures. Both append to pieces, so they have to be called in the order of the text,
 * and each Paragraph notes which stretch is its own. Places count code points of the whole plain
 * text; only Levels counts from the start of its paragraph.
 */
#include "engine/text/ShapedText.h"

#include <fribidi.h>
#include <hb.h>

#include <algorithm>
#include <memory>
#include <new>

#include "engine/draw/Sprites.h"
#include "engine/text/Fonts.h"
#include "engine/text/TextLayout.h"

namespace Engine {
namespace {

// In ems, where no font tells.
constexpr float missingAdvance = 0.62f, blankAdvance = 0.25f;

hb_unicode_general_category_t CategoryOf(char32_t codePoint) {
    return hb_unicode_general_category(hb_unicode_funcs_get_default(), codePoint);
}

bool IsMark(char32_t codePoint) {
    const auto category = CategoryOf(codePoint);
    return category == HB_UNICODE_GENERAL_CATEGORY_NON_SPACING_MARK ||
           category == HB_UNICODE_GENERAL_CATEGORY_SPACING_MARK ||
           category == HB_UNICODE_GENERAL_CATEGORY_ENCLOSING_MARK;
}

bool IsBlank(char32_t codePoint) {
    // A tab counts as a control in Unicode, so it is named here. Beyond ASCII the category
    // decides, which takes in the no-break space U+00A0, for one.
    return codePoint == U' ' || codePoint == U'\t' ||
           (codePoint > 0x7F && CategoryOf(codePoint) == HB_UNICODE_GENERAL_CATEGORY_SPACE_SEPARATOR);
}

// Half of a line end from elsewhere, for one. Some fonts have a shape for them.
bool IsControl(char32_t codePoint) { return codePoint < U' ' && codePoint != U'\t'; }

bool IsLineEnd(char32_t codePoint) {
    return codePoint == U'\n' || codePoint == U'\u2028' || codePoint == U'\u2029';
}

// How deep each letter stands in changes of direction: odd depths run from right to left.
class Levels {
public:
    Levels(std::u32string_view text, bool rightToLeft) {
        constexpr char32_t firstRightToLeft = 0x590;
        // Latin text is done here, without FriBidi. Where nothing runs from right to left, levels
        // stays empty and each depth is 0, as is the paragraph's, even if rightToLeft is set.
        if (std::ranges::none_of(text, [](char32_t c) { return c >= firstRightToLeft; })) return;
        const auto length = static_cast<FriBidiStrIndex>(text.size());
        const auto* letters = reinterpret_cast<const FriBidiChar*>(text.data());
        std::vector<FriBidiCharType> types(text.size());
        std::vector<FriBidiBracketType> brackets(text.size());
        fribidi_get_bidi_types(letters, length, types.data());
        fribidi_get_bracket_types(letters, length, types.data(), brackets.data());
        const bool hasRightToLeft =
            std::ranges::any_of(types, [](FriBidiCharType type) { return FRIBIDI_IS_RTL(type); });
        if (!hasRightToLeft) return;

        // ON lets the first letter with a direction of its own decide. FriBidi writes the outcome
        // back into base.
        FriBidiParType base = rightToLeft ? FRIBIDI_PAR_RTL : FRIBIDI_PAR_ON;
        levels.resize(text.size());
        // FriBidi returns 0 when it fails, otherwise the deepest level plus one.
        if (!fribidi_get_par_embedding_levels_ex(types.data(), brackets.data(), length, &base, levels.data()))
            throw std::bad_alloc();
        paragraph = FRIBIDI_IS_RTL(base) ? 1 : 0;
    }

    std::uint8_t Paragraph() const { return paragraph; }
    std::uint8_t operator[](std::size_t place) const { return levels.empty() ? 0 : levels[place]; }

private:
    std::vector<FriBidiLevel> levels;
    std::uint8_t paragraph = 0;
};

Font& FontFor(char32_t codePoint, int weight, Font* before) {
    Fonts& fonts = Fonts::Current();
    Font& own = fonts.Own(weight);
    // A mark belongs to the letter before it, whoever else may have it.
    if (before && before != &own && IsMark(codePoint)) return *before;
    // Marks and blanks stay with the own font even if it lacks them, so that they don't cause
    // other fonts to be opened.
    if (own.Has(codePoint) || IsMark(codePoint) || IsBlank(codePoint)) return own;
    Font* other = fonts.OtherWith(codePoint);
    // When nobody has the letter, the own font shapes it as glyph 0, and AddRun puts a box there.
    return other ? *other : own;
}

// One for all texts, as making it takes longer than filling it.
hb_buffer_t* EmptyBuffer() {
    static thread_local const std::unique_ptr<hb_buffer_t, decltype(&hb_buffer_destroy)> buffer(
        hb_buffer_create(), hb_buffer_destroy);
    // The reset clears the flags as well, so they are set each time. What was read from the buffer
    // holds only until the next call.
    hb_buffer_reset(buffer.get());
    hb_buffer_set_flags(buffer.get(), HB_BUFFER_FLAG_REMOVE_DEFAULT_IGNORABLES);
    return buffer.get();
}

}  // namespace

// Letters of one paragraph, font, script and direction: what HarfBuzz takes in one go.
struct ShapedText::Run {
    // The first code point. Where the run ends is passed to AddRun.
    std::size_t from;
    Font* font;
    hb_script_t script;
    std::uint8_t level;

    static bool IsShared(hb_script_t script) {
        return script == HB_SCRIPT_COMMON || script == HB_SCRIPT_INHERITED || script == HB_SCRIPT_UNKNOWN;
    }
    // Digits and signs that all scripts share go with the letters around them.
    bool GoesOn(const Run& next) const {
        return next.font == font && next.level == level &&
               (next.script == script || IsShared(next.script) || IsShared(script));
    }
};

ShapedText::ShapedText(std::string_view markedText, const TextStyle& style) : text(markedText, style) {
    const std::u32string& plain = text.plain;
    pieces.reserve(plain.size());
    // With <= an empty text still gets one paragraph, and "a\n" gets a second, empty one.
    for (std::size_t from = 0; from <= plain.size();) {
        const auto end = std::find_if(plain.begin() + from, plain.end(), IsLineEnd);
        const std::size_t to = end - plain.begin();
        AddParagraph(from, to, style.rightToLeft);
        from = to + 1;
    }
}

void ShapedText::AddParagraph(std::size_t from, std::size_t to, bool rightToLeft) {
    const Levels levels(std::u32string_view(text.plain).substr(from, to - from), rightToLeft);
    const std::size_t firstPiece = pieces.size();
    // An empty run without a font. The first letter replaces it, as run.from equals i then, and
    // AddRun passes over it if no letter comes.
    Run run{from, nullptr, HB_SCRIPT_COMMON, 0};
    for (std::size_t i = from; i < to; ++i) {
        const char32_t codePoint = text.plain[i];
        const MarkedText::Span& span = text.spans[SpanOf(i)];
        if (!span.picture.Empty()) {
            // A picture ends the run before it. The next one starts behind it without a font, so
            // that FontFor doesn't hand a mark there the font from before the picture.
            AddRun(run, i);
            AddPicture(i, levels[i - from]);
            run = {i + 1, nullptr, HB_SCRIPT_COMMON, 0};
            continue;
        }
        const Run next{i, &FontFor(codePoint, span.weight, run.font),
                       hb_unicode_script(hb_unicode_funcs_get_default(), codePoint), levels[i - from]};
        if (run.from == i) {
            run = next;
        } else if (run.GoesOn(next)) {
            // If one font has all of "1. Привет", the run begins with a shared script and becomes
            // Cyrillic at the first letter, so that HarfBuzz applies the rules of that script to
            // the whole.
            if (Run::IsShared(run.script)) run.script = next.script;
        } else {
            AddRun(run, i);
            run = next;
        }
    }
    AddRun(run, to);
    paragraphs.push_back({firstPiece, pieces.size(), from, to, levels.Paragraph()});
}

void ShapedText::AddRun(const Run& run, std::size_t to) {
    if (run.from == to) return;
    const std::u32string& plain = text.plain;
    hb_buffer_t* buffer = EmptyBuffer();
    // What stands around the run decides how Arabic letters join.
    hb_buffer_add_utf32(buffer, reinterpret_cast<const std::uint32_t*>(plain.data()),
                        static_cast<int>(plain.size()), static_cast<unsigned>(run.from),
                        static_cast<int>(to - run.from));
    const bool isRightToLeft = run.level % 2 == 1;
    hb_buffer_set_direction(buffer, isRightToLeft ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
    hb_buffer_set_script(buffer, run.script);
    hb_shape(run.font->Measures(), buffer, nullptr, 0);

    unsigned count = 0;
    const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer, &count);
    for (unsigned n = 0; n < count; ++n) {
        // They come from left to right.
        const unsigned i = isRightToLeft ? count - 1 - n : n;
        // The whole text went into the buffer, so a cluster is a place in plain. Where letters
        // were joined, it is the place of the first of them.
        const char32_t codePoint = plain[glyphs[i].cluster];
        if (IsControl(codePoint)) continue;
        Piece piece;
        piece.character = glyphs[i].cluster;
        piece.span = SpanOf(piece.character);
        piece.level = run.level;
        piece.isBlank = IsBlank(codePoint);
        const float size = text.spans[piece.span].size;
        // After shaping, codepoint holds the number of the glyph, and 0 is what a font gives for a
        // letter that it lacks.
        if (glyphs[i].codepoint != 0) {
            // With 1000 units per em and a span of size 1.5, an advance of 600 becomes 600 * 1.5 /
            // 1000 = 0.9 ems. So the size of the span is in the advance and the offset already.
            const float scale = size / run.font->UnitsPerEm();
            piece.advance = positions[i].x_advance * scale;
            piece.offset = {positions[i].x_offset * scale, positions[i].y_offset * scale};
            Letter& letter = run.font->Get(glyphs[i].codepoint);
            // A shape without ink keeps its advance but names no letter, so nothing is drawn for
            // it.
            if (letter.area.width > 0) piece.letter = &letter;
        } else if (piece.isBlank) {
            piece.advance = blankAdvance * size;
        } else {
            // One box, however many parts the letter has.
            const bool isPart = !pieces.empty() && pieces.back().character == piece.character;
            // A mark without a shape is dropped, as a box of its own would look like one more
            // letter.
            if (isPart || IsMark(codePoint)) continue;
            piece.letter = &Fonts::Current().Missing();
            piece.advance = missingAdvance * size;
        }
        pieces.push_back(piece);
    }
}

void ShapedText::AddPicture(std::size_t character, std::uint8_t level) {
    Piece piece;
    piece.character = static_cast<std::uint32_t>(character);
    piece.span = SpanOf(character);
    piece.level = level;
    const Vec2 size = Sprites::Current().Get(text.spans[piece.span].picture).size;
    // The height is fixed and the width follows: a sprite of 32 by 16 takes 2 ems in a span of
    // size 1.
    piece.advance = size.x / size.y * pictureHeight * text.spans[piece.span].size;
    pieces.push_back(piece);
}

std::uint16_t ShapedText::SpanOf(std::size_t character) const {
    // The last span that begins at or before the character. There is one for each place, since the
    // first span begins at 0.
    const auto next = std::ranges::upper_bound(text.spans, character, {}, &MarkedText::Span::from);
    return static_cast<std::uint16_t>(next - text.spans.begin() - 1);
}

}  // namespace Engine
