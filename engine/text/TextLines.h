#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <vector>

namespace Engine {

struct ShapedText;

// A part of a shaped text that stands in one line. Lengths are in ems, as there.
struct TextLine {
    std::size_t begin, end;  // pieces; blanks at which a line was broken lie between two lines
    std::size_t firstCharacter, endCharacter;
    bool isRightToLeft;
    float width = 0;
    float size = 1;    // of the largest letters
    float height = 0;  // in shares of the style's line height
};

// Lays a shaped text out in lines.
class TextLines {
public:
    explicit TextLines(const ShapedText& text) : text(text) {}

    // As the text itself ends them.
    std::vector<TextLine> Unbroken() const;
    // None longer than a width, broken where the language allows. A word that is too long on its own is
    // broken anywhere, or there is no answer unless `inWords` allows it.
    std::optional<std::vector<TextLine>> Broken(float width, bool inWords);

private:
    void FindBreaks();
    TextLine Line(std::size_t begin, std::size_t end, std::size_t paragraph) const;

    const ShapedText& text;
    std::vector<bool> mayBegin;  // by pieces: whether a line may begin there
};

}  // namespace Engine
