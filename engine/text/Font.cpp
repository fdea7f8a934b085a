#include "engine/text/Font.h"

#include <hb-ot.h>

#include "engine/text/GlyphAtlas.h"

namespace Engine {

Font::Font(const std::filesystem::path& file, float bolder)
    : bolder(bolder),
      drawn(std::filesystem::path(file).replace_extension(".letters")) {
    hb_blob_t* blob = hb_blob_create_from_file(file.c_str());
    hb_face_t* face = hb_face_create(blob, 0);
    hb_blob_destroy(blob);
    measures = hb_font_create(face);
    hb_face_destroy(face);
    unitsPerEm = static_cast<float>(hb_face_get_upem(face));
    letters.resize(hb_face_get_glyph_count(face));

    hb_position_t height = 0;
    hb_ot_metrics_get_position_with_fallback(measures, HB_OT_METRICS_TAG_CAP_HEIGHT, &height);
    capitalHeight = static_cast<float>(height) / unitsPerEm;
}

Font::~Font() { hb_font_destroy(measures); }

bool Font::Has(char32_t codePoint) const {
    hb_codepoint_t glyph;
    return hb_font_get_nominal_glyph(measures, codePoint, &glyph);
}

Letter& Font::Get(std::uint32_t glyph) {
    // A broken font may name a letter that it lacks; the first of each font stands for those.
    if (glyph >= letters.size()) glyph = 0;
    std::unique_ptr<Letter>& letter = letters.at(glyph);
    if (!letter) {
        letter = std::make_unique<Letter>(Letter{this, glyph, {}, bolder, {}});
        hb_glyph_extents_t extents;
        if (hb_font_get_glyph_extents(measures, glyph, &extents) && extents.width > 0 && extents.height < 0) {
            letter->area = GlyphAtlas::AreaOf({extents.x_bearing / unitsPerEm,
                                               (extents.y_bearing + extents.height) / unitsPerEm,
                                               extents.width / unitsPerEm, -extents.height / unitsPerEm});
        }
    }
    return *letter;
}

std::span<const std::uint8_t> Font::File() const {
    // The font keeps the file for as long as it lives.
    hb_blob_t* blob = hb_face_reference_blob(hb_font_get_face(measures));
    unsigned length = 0;
    const char* data = hb_blob_get_data(blob, &length);
    hb_blob_destroy(blob);
    return {reinterpret_cast<const std::uint8_t*>(data), length};
}

}  // namespace Engine
