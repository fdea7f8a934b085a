#include "engine/draw/PngCheck.h"

#include <png.h>
#include <zlib.h>

#include "engine/storage/Files.h"

namespace Engine {

bool IsWholePng(const std::filesystem::path& file) {
    const std::string bytes = ReadWholeFile(file).value_or("");
    const auto at = [&](std::size_t place) {
        return reinterpret_cast<png_const_bytep>(bytes.data()) + place;
    };
    // After eight letters come parts: their length, a name of four letters, the data, and a sum of the latter
    // two.
    constexpr std::size_t head = 8, name = 4, frame = 12;
    if (bytes.size() < head || png_sig_cmp(at(0), 0, head) != 0) return false;
    for (std::size_t part = head; part + frame <= bytes.size();) {
        const std::size_t length = png_get_uint_32(at(part));
        if (length > bytes.size() - part - frame) return false;
        const auto sum = crc32(0, at(part + 4), static_cast<uInt>(name + length));
        if (sum != png_get_uint_32(at(part + 8 + length))) return false;
        if (bytes.compare(part + 4, name, "IEND") == 0) return true;
        part += frame + length;
    }
    return false;
}

}  // namespace Engine
