/*
 * Collects the pictures of all glyphs that the game's texts need from one font. HarfBuzz shapes
 * each text first, because joined letters can have glyphs that no single character stands for.
 * Drawing then looks each glyph up in the atlas and copies its pixels into a map by glyph number,
 * which is written beside the font after the last language.
 */
#include <hb.h>

#include <cmath>
#include <exception>
#include <iostream>

#include "apps/command-line/CommandLine.h"
#include "apps/command-line/ReadJson.h"
#include "engine/draw/LetterPages.h"
#include "engine/text/DrawnLetters.h"
#include "engine/text/GlyphAtlas.h"

namespace {

namespace fs = std::filesystem;
using Engine::DrawnLetters;

constexpr const char* help = R"(draw-letters FONT TEXTS

Draws the letters that the game's texts need, in one of its fonts, and puts them beside it. TEXTS is the folder with a
file for each language.
)";

class Drawing {
public:
    explicit Drawing(const fs::path& file) : font(file, 0) {
        // HarfBuzz doesn't fail on data that holds no font but gives a face without glyphs, so the
        // count has to tell.
        if (hb_face_get_glyph_count(hb_font_get_face(font.Measures())) == 0)
            throw std::runtime_error(file.string() + " is no font");
    }

    // As they are joined in this text.
    void AddLettersOf(const std::string& text) {
        hb_buffer_t* const buffer = hb_buffer_create();
        hb_buffer_add_utf8(buffer, text.data(), static_cast<int>(text.size()), 0, -1);
        // Takes script and direction from the text itself. Shaping needs a direction, and the
        // texts come in many languages.
        hb_buffer_guess_segment_properties(buffer);
        hb_shape(font.Measures(), buffer, nullptr, 0);
        unsigned count = 0;
        const hb_glyph_info_t* const letters = hb_buffer_get_glyph_infos(buffer, &count);
        // After shaping, codepoint holds the number of a glyph in the font and no longer a
        // character. The array belongs to the buffer, so it is read before the buffer goes.
        for (unsigned i = 0; i < count; ++i) Add(letters[i].codepoint);
        hb_buffer_destroy(buffer);
    }
    const std::map<std::uint32_t, DrawnLetters::Pixels>& Pictures() const { return pictures; }

private:
    void Add(std::uint32_t glyph) {
        Engine::Letter& letter = font.Get(glyph);
        if (letter.area.width == 0 || pictures.contains(glyph)) return;
        const auto& [page, texture] = atlas.Find(letter);
        constexpr int size = Engine::LetterPages::size;
        // The atlas gives places as shares of a page. On a page of 1024 pixels 0.25 is pixel 256;
        // rounding keeps 255.99 from becoming 255.
        const auto pixels = [](float share) { return static_cast<int>(std::lround(share * size)); };
        const int left = pixels(texture.x), width = pixels(texture.width);
        DrawnLetters::Pixels& picture = pictures[glyph];
        for (int y = pixels(texture.y); y < pixels(texture.Top()); ++y) {
            // A page is stored row after row, so row y begins at y * size. The picture gets its
            // rows without gaps: 10 wide and 12 high makes 120 entries.
            const auto row = pages.Pages()[page].pixels.begin() + y * size + left;
            picture.insert(picture.end(), row, row + width);
        }
    }

    Engine::LetterPages pages;
    Engine::GlyphAtlas atlas;
    Engine::Font font;
    std::map<std::uint32_t, DrawnLetters::Pixels> pictures;
};

}  // namespace

int main(int count, char** words) try {
    CommandLine line(count, words, help);
    const fs::path font = line.Text(), languages = line.Text();
    line.End();
    fs::path letters = font;
    letters.replace_extension(".letters");
    // Those of an earlier build may look different.
    fs::remove(letters);
    Drawing drawing(font);
    // Every entry of the folder is read as JSON. One that isn't ends the run with status 1, when
    // the old letters are already removed and no new ones written.
    for (const auto& language : fs::directory_iterator(languages)) {
        const auto texts = ReadJson(language.path());
        for (const auto& [key, text] : texts.items()) {
            if (text.is_string()) drawing.AddLettersOf(text);
        }
    }
    DrawnLetters::Write(letters, drawing.Pictures());
    return 0;
} catch (const std::exception& error) {
    std::cerr << "draw-letters: " << error.what() << '\n';
    return 1;
}
