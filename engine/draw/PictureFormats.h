#pragma once

#include <cstdint>
#include <span>

#include "engine/core/Result.h"
#include "engine/draw/Picture.h"

namespace Engine {

// A few bytes can claim to be a picture that fills the memory.
constexpr bool IsSizeOfAPicture(std::uint64_t width, std::uint64_t height) {
    constexpr std::uint64_t mostPixels = 4096 * 4096;
    return width > 0 && height > 0 && width <= mostPixels && height <= mostPixels / width;
}

inline Exception TooLargeAPicture() { return MakeError("The picture is too large"); }

// The first picture of the file, at its place on the canvas.
Result<Picture> ReadGif(std::span<const std::uint8_t> bytes);

}  // namespace Engine
