#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Name.h"
#include "engine/text/MarkedText.h"

namespace Engine {

struct Letter;

// A text as its letters, each with the room that it takes, but without lines and places yet. Whatever its
// size and its box, this part stays the same. Lengths are in ems of the text's size.
struct ShapedText {
    // A picture within a text is a little higher than its capitals.
    static constexpr float pictureHeight = 1;

    struct Piece {
        Letter* letter = nullptr;  // none for a picture or a blank
        float advance = 0;
        Vec2 offset;
        std::uint32_t character = 0;  // the code point that it begins with
        std::uint16_t span = 0;
        std::uint8_t level = 0;  // odd ones run from right to left
        bool isBlank = false;
    };
    // What stands between two line ends of the text.
    struct Paragraph {
        std::size_t begin, end;                    // pieces
        std::size_t firstCharacter, endCharacter;  // code points
        std::uint8_t level;
    };

    ShapedText(std::string_view markedText, const TextStyle& style);

    MarkedText text;
    std::vector<Piece> pieces;  // as they are read
    std::vector<Paragraph> paragraphs;

private:
    struct Run;

    void AddParagraph(std::size_t from, std::size_t to, bool rightToLeft);
    void AddRun(const Run& run, std::size_t to);
    void AddPicture(std::size_t character, std::uint8_t level);
    std::uint16_t SpanOf(std::size_t character) const;
};

}  // namespace Engine
