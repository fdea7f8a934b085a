#include "engine/text/DrawnLetters.h"

#include <hb.h>

#include <algorithm>
#include <fstream>

namespace Engine {

DrawnLetters::DrawnLetters(const std::filesystem::path& path) : file(hb_blob_create_from_file(path.c_str())) {
    unsigned length = 0;
    const char* data = hb_blob_get_data(file, &length);
    if (length < sizeof(Entry)) return;
    bytes = {reinterpret_cast<const std::uint8_t*>(data), length};
    const auto* first = reinterpret_cast<const Entry*>(data);
    // The first picture begins where the entries end.
    entries = {first, std::min<std::size_t>(first->begin, length) / sizeof(Entry)};
}

DrawnLetters::~DrawnLetters() { hb_blob_destroy(file); }

std::span<const std::uint8_t> DrawnLetters::Find(std::uint32_t glyph) const {
    const auto entry = std::ranges::lower_bound(entries, glyph, {}, &Entry::glyph);
    if (entry == entries.end() || entry->glyph != glyph) return {};
    if (entry->begin > entry->end || entry->end > bytes.size()) return {};
    return bytes.subspan(entry->begin, entry->end - entry->begin);
}

void DrawnLetters::Write(const std::filesystem::path& file, const std::map<std::uint32_t, Pixels>& pictures) {
    std::ofstream stream(file, std::ios::binary);
    stream.exceptions(std::ios::failbit | std::ios::badbit);
    auto end = static_cast<std::uint32_t>(pictures.size() * sizeof(Entry));
    for (const auto& [glyph, pixels] : pictures) {
        const std::uint32_t begin = end;
        end += static_cast<std::uint32_t>(pixels.size());
        const Entry entry{glyph, begin, end};
        stream.write(reinterpret_cast<const char*>(&entry), sizeof entry);
    }
    for (const auto& [glyph, pixels] : pictures)
        stream.write(reinterpret_cast<const char*>(pixels.data()), std::ssize(pixels));
    stream.flush();
}

}  // namespace Engine
