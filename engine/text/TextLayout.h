#pragma once

#include <array>
#include <cstddef>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Name.h"
#include "engine/data/Members.h"
#include "engine/draw/DrawList.h"

namespace Engine {

struct Letter;
struct ShapedText;
struct TextLine;

enum class TextAlign { Left, Center, Right };
enum class TextAnchor { Top, Middle, Bottom };

// How a text looks. Sizes are in units of the layouts.
struct TextStyle {
    static auto Fields() {
        return Members<&TextStyle::weight, &TextStyle::size, &TextStyle::smallestSize, &TextStyle::color,
                       &TextStyle::edge, &TextStyle::edgeWidth, &TextStyle::edgeDrop, &TextStyle::align,
                       &TextStyle::anchor, &TextStyle::lineHeight, &TextStyle::wrap, &TextStyle::wrapsFirst,
                       &TextStyle::marks>();
    }

    int weight = 600;  // 500 to 800
    float size = 40;
    // What doesn't fit shrinks down to this size, then wraps; 0: three quarters of the size. Only in a box
    // that is too small even so the letters get smaller still.
    float smallestSize = 0;
    Color color;
    // Drawn around the letters, and once more a little lower. Without colour there is none.
    std::optional<Color> edge;
    float edgeWidth = 0.065f;  // in shares of the size
    float edgeDrop = 0.05f;
    TextAlign align = TextAlign::Center;
    TextAnchor anchor = TextAnchor::Middle;
    float lineHeight = 1.15f;
    bool wrap = true;
    // Sentences wrap first and shrink only when their lines don't fit; titles and buttons would rather stay
    // on one line.
    bool wrapsFirst = false;
    // Whether the language is read from right to left: then a line that has such letters runs so, even one
    // that begins with a foreign name. Otherwise the first letter decides.
    bool rightToLeft = false;
    // What players have typed has none, whatever it looks like.
    bool marks = true;
};

// A text set in a box: letters of any script in their places, right-to-left where the script runs so. The
// text may carry marks: <b>, <color=#RRGGBB>, <size=120%> or <size=40>, <sprite=ui/coin>, and <br>. Lines are
// centred by their capitals, not by the room that descenders need.
class TextLayout {
public:
    struct Glyph {
        Rect area;  // where it was set, in the box's space
        // Where it is drawn: lower left, upper left, upper right, lower right. Moving them bends the text.
        std::array<Vec2, 4> corners;
        Color color;
        Letter* letter = nullptr;  // or a picture within the text
        Name picture;
        std::size_t character = 0;  // which code point of the plain text it belongs to
    };

    TextLayout() = default;
    TextLayout(std::string_view markedText, const TextStyle& style, Rect box);

    // `tint` multiplies all colours.
    void Draw(DrawList& list, const Placement& place, Color tint = {}) const;

    std::vector<Glyph>& Glyphs() { return glyphs; }
    const std::vector<Glyph>& Glyphs() const { return glyphs; }
    // What the letters fill, and the size they came out at.
    Vec2 Size() const { return size; }
    float FontSize() const { return fontSize; }
    int Lines() const { return lines; }
    // Before which code point of the plain text a point of the box lies, and the way back: where a caret
    // stands, by the middle of its line.
    std::size_t CharacterAt(Vec2 point) const;
    Vec2 CaretAt(std::size_t character) const;

    // The room a text takes in one line.
    static Vec2 Measure(std::string_view markedText, const TextStyle& style);

private:
    void AddLine(const ShapedText& text, const TextLine& line, Vec2 start);
    void AddGlyph(const ShapedText& text, std::size_t piece, Vec2 at);
    void SetCarets(const ShapedText& text, const TextLine& line, Vec2 start, const std::vector<float>& lefts);

    TextStyle style;
    std::vector<Glyph> glyphs;
    std::vector<Vec2> carets;
    Vec2 size;
    float fontSize = 0;
    int lines = 0;
};

}  // namespace Engine
