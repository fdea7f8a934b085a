/*
 * Packs frames into bytes and finds them again in a stream that arrives in pieces. The reader
 * collects the pieces with Add, and Next takes one whole frame at a time from the front, moving
 * `used` past it.
 */
#include "protocol/connection/Frame.h"

#include <stdexcept>
#include <utility>

#include "engine/core/EnumNames.h"

namespace Brannock {
namespace {

constexpr std::size_t sizeBytes = 4;
// Kind, identifier and length of the name.
constexpr std::size_t headBytes = 6;
// The most that the single length byte can hold.
constexpr std::size_t longestName = 255;

void AppendNumber(std::string& bytes, std::size_t number) {
    // The cast keeps the lowest 8 bits of each shift: 300 becomes 0, 0, 1, 44.
    for (const int shift : {24, 16, 8, 0}) bytes += static_cast<char>(number >> shift);
}

std::uint32_t NumberAt(std::string_view bytes, std::size_t place) {
    std::uint32_t number = 0;
    // Without the cast a byte above 127 could turn negative and overwrite the higher bits.
    for (const char byte : bytes.substr(place, 4)) number = number << 8 | static_cast<std::uint8_t>(byte);
    return number;
}

}  // namespace

std::string ToBytes(const Frame& frame) {
    if (frame.name.size() > longestName)
        throw std::length_error("No frame has a name as long as " + frame.name);
    // Leaves out the size field itself: a name of 4 and no body give 10, in 14 bytes.
    const std::size_t size = headBytes + frame.name.size() + frame.body.size();
    std::string bytes;
    bytes.reserve(sizeBytes + size);
    AppendNumber(bytes, size);
    bytes += static_cast<char>(frame.kind);
    AppendNumber(bytes, frame.id);
    bytes += static_cast<char>(frame.name.size());
    return bytes += frame.name + frame.body;
}

void FrameReader::Add(std::string_view bytes) {
    // Drops the frames already handed out, which hold copies of their text, and starts counting
    // from 0 again.
    arrived.erase(0, std::exchange(used, 0));
    arrived += bytes;
}

Engine::Result<std::optional<Frame>> FrameReader::Next() {
    const std::string_view rest = std::string_view(arrived).substr(used);
    if (rest.size() < sizeBytes) return std::optional<Frame>();
    const std::size_t size = NumberAt(rest, 0);
    // Checked before waiting for the rest, so that an oversized frame fails as soon as its size is
    // there. The lower bound keeps the reads of the head below within the frame.
    if (size < headBytes || size > longest)
        return Engine::MakeError("No frame is " + std::to_string(size) + " bytes long");
    if (rest.size() < sizeBytes + size) return std::optional<Frame>();

    const std::string_view content = rest.substr(sizeBytes, size);
    const auto kind = static_cast<FrameKind>(content[0]);
    const std::size_t nameSize = static_cast<std::uint8_t>(content[headBytes - 1]);
    // The kind must be a named one, and the name must end within the frame. `used` stays put, so
    // further calls fail too.
    if (Engine::NameOf(kind).empty() || headBytes + nameSize > size)
        return Engine::MakeError("This isn't a frame");
    used += sizeBytes + size;
    return std::optional(Frame{kind, NumberAt(content, 1), std::string(content.substr(headBytes, nameSize)),
                               std::string(content.substr(headBytes + nameSize))});
}

}  // namespace Brannock
