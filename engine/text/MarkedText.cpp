/*
 * Splits a marked text into plain code points and spans that tell how each part looks. The
 * constructor cuts the text at each '<' and looks at what stands up to the next '>': line breaks
 * and pictures it handles itself, the rest goes to Marks. Marks remembers what is open, and
 * SpanFrom turns that into a new span after each mark that was understood. What isn't understood
 * stays in the text.
 */
#include "engine/text/MarkedText.h"

#include <unicode/uchar.h>

#include <charconv>

#include "engine/core/Text.h"
#include "engine/text/TextLayout.h"

namespace Engine {
namespace {

constexpr int boldWeight = 800;

// No alphabet puts more signs on one letter, and thousands would hold up the game.
constexpr int mostAccents = 16;

std::u32string LettersOf(std::string_view text) {
    std::u32string letters = ToCodePoints(text);
    int accents = 0;
    // The count is captured by reference, because the algorithm may copy the predicate. A letter
    // of combining class 0 sets it back; the 17th accent in a row and those after it are removed.
    std::erase_if(letters, [&accents](char32_t letter) {
        accents = u_getCombiningClass(static_cast<UChar32>(letter)) > 0 ? accents + 1 : 0;
        return accents > mostAccents;
    });
    return letters;
}

std::optional<Color> ReadColor(std::string_view text) {
    std::uint32_t bits = 0;
    const char* end = text.data() + text.size();
    if ((text.size() != 7 && text.size() != 9) || text[0] != '#' ||
        std::from_chars(text.data() + 1, end, bits, 16).ptr != end)
        return std::nullopt;
    // Without alpha the colour is opaque: "#FF8000" becomes 0xFF8000FF, that is 1, 0.5, 0 and 1.
    if (text.size() == 7) bits = bits << 8 | 0xFF;
    const auto part = [bits](int shift) { return static_cast<float>(bits >> shift & 0xFF) / 255; };
    return Color{part(24), part(16), part(8), part(0)};
}

// "120%" is a share of the style's size, "40" a size.
std::optional<float> ReadSize(std::string_view text, float whole) {
    float number = 0;
    const char* end = text.data() + text.size();
    const auto [next, fault] = std::from_chars(text.data(), end, number);
    if (fault != std::errc() || number <= 0) return std::nullopt;
    // With a style of 32, "40" gives 1.25, while "120%" gives 1.2 for every style. "40px" gives
    // nothing, so that its mark stays in the text.
    if (next == end) return number / whole;
    if (std::string_view(next, end) == "%") return number / 100;
    return std::nullopt;
}

// What the marks read so far ask for. A closing mark brings back what held before its opening one.
class Marks {
public:
    Marks(const TextStyle& style) : style(style) {}

    // False for what only looks like a mark.
    bool Read(std::string_view mark) {
        // Without a '=' the whole mark is the name and the value is empty.
        const std::size_t equals = std::min(mark.find('='), mark.size());
        const std::string_view name = mark.substr(0, equals);
        std::string_view value = mark.substr(std::min(equals + 1, mark.size()));
        if (value.size() > 1 && value.front() == '"' && value.back() == '"')
            value = value.substr(1, value.size() - 2);

        // Bold is counted instead of switched, so in "<b><b>x</b>y" the y is still bold.
        if (name == "b") return ++bold, true;
        if (name == "/b") return bold = std::max(bold - 1, 0), true;
        if (name == "color") return Open(colors, ReadColor(value));
        if (name == "/color") return Close(colors);
        if (name == "size") return Open(sizes, ReadSize(value, style.size));
        if (name == "/size") return Close(sizes);
        // Spans hold shares of the style's line height: with size 40 and line height 1.2, "60"
        // becomes 60 / 48 = 1.25.
        if (name == "line-height") return Open(lineHeights, ReadSize(value, style.size * style.lineHeight));
        if (name == "/line-height") return Close(lineHeights);
        return false;
    }

    MarkedText::Span SpanFrom(std::size_t place) const {
        MarkedText::Span span;
        span.from = place;
        // A style heavier than bold keeps its weight. So does a font from Fonts::Add, whose number
        // lies far above 800 and would be lost otherwise.
        span.weight = bold > 0 ? std::max(boldWeight, style.weight) : style.weight;
        if (!sizes.empty()) span.size = sizes.back();
        if (!lineHeights.empty()) span.lineHeight = lineHeights.back();
        if (!colors.empty()) span.color = colors.back();
        return span;
    }

private:
    template <class T>
    static bool Open(std::vector<T>& values, std::optional<T> value) {
        if (value) values.push_back(*value);
        // False makes Read fail, and the mark is shown as text.
        return value.has_value();
    }
    template <class T>
    static bool Close(std::vector<T>& values) {
        // A closing mark with nothing open is swallowed without effect.
        if (!values.empty()) values.pop_back();
        return true;
    }

    const TextStyle& style;
    int bold = 0;
    std::vector<Color> colors;
    std::vector<float> sizes, lineHeights;
};

}  // namespace

MarkedText::MarkedText(std::string_view text, const TextStyle& style) {
    Marks marks(style);
    const auto begin = [&] {
        // A span that got no letters is replaced, so that the starts strictly grow, as
        // ShapedText::SpanOf needs for its search. "<b>A</b>" gives a bold span from 0 and a
        // normal one from 1.
        if (!spans.empty() && spans.back().from == plain.size()) spans.pop_back();
        spans.push_back(marks.SpanFrom(plain.size()));
    };
    begin();
    if (!style.marks) {
        plain = LettersOf(text);
        return;
    }
    while (true) {
        const std::size_t open = text.find('<');
        plain += LettersOf(text.substr(0, open));
        if (open == text.npos) return;
        text.remove_prefix(open);
        const std::size_t close = text.find('>');
        const std::string_view mark = close == text.npos ? "" : text.substr(1, close - 1);
        constexpr std::string_view picture = "sprite=";
        if (mark == "br") {
            plain += U'\n';
        } else if (mark.starts_with(picture)) {
            // The first call starts a span for the picture alone, the second ends it after one
            // code point.
            begin();
            spans.back().picture = mark.substr(picture.size());
            plain += pictureMark;
            begin();
        } else if (marks.Read(mark)) {
            begin();
        } else {
            // Only the bracket becomes text, and the search goes on right behind it. In "a < <b>c"
            // the first try reads " <b" and fails, the second finds the real mark.
            plain += U'<';
            text.remove_prefix(1);
            continue;
        }
        text.remove_prefix(close + 1);
    }
}

}  // namespace Engine
