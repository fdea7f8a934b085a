#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "engine/core/Math.h"
#include "engine/text/DrawnLetters.h"

struct hb_font_t;

namespace Engine {

class Font;

// A shape of a font: a letter, a part of one, or several joined. Lengths are in ems, the font's own size.
struct Letter {
    struct Place {
        std::uint8_t page;
        Rect texture;  // on the page, from 0 to 1; y goes down there
    };

    const Font* font = nullptr;
    std::uint32_t glyph = 0;  // its number within the font
    // What its picture covers around the point where it is set, with room for an edge. Blanks have none.
    Rect area;
    // How much the ink is thickened all around, so that a thin font goes with a bold one.
    float bolder = 0;
    // Where GlyphAtlas has put its picture, once somebody has looked.
    std::optional<Place> place;
};

// A font's file as those see it who set texts: which letters it has and how much room they take. Their
// pictures are made by GlyphAtlas, when somebody looks.
class Font {
public:
    // Without letters.
    Font() : Font({}, 0) {}
    Font(const std::filesystem::path& file, float bolder);
    ~Font();
    Font(const Font&) = delete;
    Font& operator=(const Font&) = delete;

    bool Has(char32_t codePoint) const;
    Letter& Get(std::uint32_t glyph);
    float CapitalHeight() const { return capitalHeight; }

    // Measures in units of which `unitsPerEm` make an em.
    hb_font_t* Measures() const { return measures; }
    float UnitsPerEm() const { return unitsPerEm; }
    std::span<const std::uint8_t> File() const;
    // What is drawn already.
    const DrawnLetters& Drawn() const { return drawn; }

private:
    hb_font_t* measures;
    float unitsPerEm, capitalHeight, bolder;
    std::vector<std::unique_ptr<Letter>> letters;
    DrawnLetters drawn;
};

}  // namespace Engine
