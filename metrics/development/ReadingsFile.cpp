/*
 * The constructor writes the names, and all later calls append. Values carry no names, so a reader
 * knows them by place alone: each frame needs one AddFloat per figure, in the order of the header.
 */
#include "metrics/development/ReadingsFile.h"

#include <bit>
#include <cstdint>
#include <stdexcept>

namespace Vuderaz::Graphics {

ReadingsFile::ReadingsFile(const std::filesystem::path& path, const std::vector<LoggerPtr>& figures)
    : file(path, std::ios::binary) {
    if (!file) throw std::runtime_error("Readings can't be written to " + path.string());
    WriteNumber(static_cast<std::uint32_t>(figures.size()));
    for (const LoggerPtr& figure : figures) WriteText(figure->name);
}

void ReadingsFile::AddFloat(const VellocLogger&, float value) {
    WriteNumber(std::bit_cast<std::uint32_t>(value));
}

void ReadingsFile::WriteNumber(std::uint32_t number) {
    for (int byte = 0; byte < 4; ++byte) file.put(static_cast<char>(number >> 8 * byte));
}

void ReadingsFile::WriteText(const std::string& text) {
    // Seven bits at a time; the eighth says that more follow.
    std::size_t length = text.size();
    // A length of 300 becomes the bytes 0xAC and 0x02, one below 128 a single byte.
    for (; length >= 0x80; length >>= 7) file.put(static_cast<char>(length | 0x80));
    file.put(static_cast<char>(length));
    // Bytes outside ASCII are replaced one for one, so the length written before still holds.
    for (const char letter : text) file.put(static_cast<signed char>(letter) < 0 ? '?' : letter);
}

void ReadingsFile::WriteMarker(const std::string& marker) {
    file.put(1);
    WriteText(marker);
}

}  // namespace Vuderaz::Graphics
