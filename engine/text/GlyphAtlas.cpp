/*
 * Makes the pictures of letters as distance fields and packs them into rows on pages. Add takes
 * the size in pixels from the letter's area, gets a row with room from RowFor, and writes either
 * the picture that the font has ready or one that is drawn here and turned into distances. AreaOf,
 * the drawing and Weight all count with the same pixelsPerEm and reach, so a change to either
 * affects them together.
 */
#include "engine/text/GlyphAtlas.h"

#include <ft2build.h>
#include FT_FREETYPE_H

#include <algorithm>
#include <cmath>
#include <map>

#include "engine/draw/LetterPages.h"
#include "engine/text/DistanceField.h"

namespace Engine {
namespace {

constexpr int pixelsPerEm = 64;
// How far from the outline distances are told, in pixels. No edge can be wider.
constexpr int reach = 8;

// What stands for a letter that no font has.
Coverage DrawBox(int width, int height) {
    constexpr int wall = 4;
    Coverage box(width, height);
    for (int y = reach; y < height - reach; ++y) {
        for (int x = reach; x < width - reach; ++x) {
            // Steps to the nearest side, 0 on the outermost pixels, so the outer four rings are
            // inked and the inside stays empty.
            const int depth = std::min({x - reach, y - reach, width - reach - 1 - x, height - reach - 1 - y});
            box.At(x, y) = depth < wall ? 255 : 0;
        }
    }
    return box;
}

}  // namespace

// Draws the shapes of fonts.
class GlyphAtlas::Painter {
public:
    Painter() { FT_Init_FreeType(&library); }
    // This frees the library's faces too, so the map needs no clean-up of its own.
    ~Painter() { FT_Done_FreeType(library); }

    Coverage Draw(const Letter& letter, int width, int height) {
        Coverage shape(width, height);
        FT_Face face = Open(*letter.font);
        if (!face ||
            FT_Load_Glyph(face, letter.glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP | FT_LOAD_RENDER) != 0)
            return shape;
        const FT_Bitmap& drawn = face->glyph->bitmap;
        // Where FreeType's bitmap lands in the picture. If the ink begins at pixel 3, AreaOf has
        // put the left side at 3 - 8 = -5, so right is 3 + 5 = 8, just the room for the edge.
        const int right =
            face->glyph->bitmap_left - static_cast<int>(std::lround(letter.area.x * pixelsPerEm));
        const int down =
            static_cast<int>(std::lround(letter.area.Top() * pixelsPerEm)) - face->glyph->bitmap_top;
        // Clipped on all sides, as a picture cut to the size of a page can be smaller than the
        // bitmap.
        for (int y = std::max(0, down); y < std::min<int>(height, down + drawn.rows); ++y) {
            for (int x = std::max(0, right); x < std::min<int>(width, right + drawn.width); ++x)
                shape.At(x, y) = drawn.buffer[(y - down) * drawn.pitch + x - right];
        }
        return shape;
    }

private:
    FT_Face Open(const Font& font) {
        // A face that fails to open stays in the map as null and isn't tried again. FreeType reads
        // from the font's own bytes without copying them, so the Font has to outlive its face.
        const auto [place, isNew] = faces.try_emplace(&font, nullptr);
        if (isNew) {
            const auto file = font.File();
            FT_New_Memory_Face(library, file.data(), static_cast<FT_Long>(file.size()), 0, &place->second);
            if (place->second) FT_Set_Pixel_Sizes(place->second, 0, pixelsPerEm);
        }
        return place->second;
    }

    FT_Library library = nullptr;
    std::map<const Font*, FT_Face> faces;
};

GlyphAtlas::GlyphAtlas() = default;
GlyphAtlas::~GlyphAtlas() = default;

Rect GlyphAtlas::AreaOf(Rect shape) {
    // A shape from 0.06 to 0.56 ems gives floor(3.84) - 8 = -5 and ceil(35.84) + 8 = 44, a picture
    // 49 pixels wide. Rounding outwards keeps all ink inside, and whole pixels let Add get the
    // same size back.
    const float left = std::floor(shape.x * pixelsPerEm) - reach,
                bottom = std::floor(shape.y * pixelsPerEm) - reach;
    const float right = std::ceil(shape.Right() * pixelsPerEm) + reach;
    const float top = std::ceil(shape.Top() * pixelsPerEm) + reach;
    return {left / pixelsPerEm, bottom / pixelsPerEm, (right - left) / pixelsPerEm,
            (top - bottom) / pixelsPerEm};
}

std::uint8_t GlyphAtlas::Weight(float beyond) {
    // The outline is 128 and each pixel outwards adds 16: 0.0625 ems are 4 pixels and give 192.
    // From 0.125 ems, the full reach, it stays at 255.
    return static_cast<std::uint8_t>(std::clamp(128 + beyond * pixelsPerEm * 128 / reach, 0.0f, 255.0f));
}

GlyphAtlas::Row& GlyphAtlas::RowFor(int width, int height) {
    constexpr int size = LetterPages::size;
    for (Row& row : rows) {
        // A row may be up to a quarter higher than the letter: 40 pixels go into rows of 40 to 50.
        if (row.height >= height && row.height <= height * 5 / 4 && row.filled + width <= size) return row;
    }
    // Some room above lets more letters join the row.
    height = std::min(height + 2, size);
    // Without rows this is the end of a page, which forces the first page to be added. New rows go
    // only below the last one, but older rows still fill up sideways.
    int below = rows.empty() ? size : rows.back().y + rows.back().height;
    if (below + height > size) {
        rows.push_back({LetterPages::Current().Add(), 0, height, 0});
    } else {
        rows.push_back({rows.back().page, below, height, 0});
    }
    return rows.back();
}

Letter::Place GlyphAtlas::Add(const Letter& letter) {
    constexpr int size = LetterPages::size;
    // Larger than a page are only a few ornaments; they lose what sticks out.
    const auto pixels = [](float ems) {
        return static_cast<int>(std::lround(std::min<float>(ems * pixelsPerEm, size)));
    };
    const int width = pixels(letter.area.width), height = pixels(letter.area.height);
    Row& row = RowFor(width, height);
    const auto put = [&](std::span<const std::uint8_t> picture) {
        LetterPages::Current().Write(row.page, row.filled, row.y, width, height, picture);
    };
    const auto drawn =
        letter.font ? letter.font->Drawn().Find(letter.glyph) : std::span<const std::uint8_t>();
    // Only a picture of exactly this size will do, which passes over a missing one and one made
    // for another size.
    if (drawn.size() == static_cast<std::size_t>(width) * height) {
        put(drawn);
    } else {
        if (!painter) painter = std::make_unique<Painter>();
        const Coverage shape = letter.font ? painter->Draw(letter, width, height) : DrawBox(width, height);
        put(DistancesFromOutline(shape, reach));
    }
    const Rect texture{float(row.filled) / size, float(row.y) / size, float(width) / size,
                       float(height) / size};
    // Moved on last, since the writing and the texture both need the old end of the row.
    row.filled += width;
    return {row.page, texture};
}

}  // namespace Engine
