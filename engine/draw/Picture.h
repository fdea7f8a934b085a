#pragma once

#include <cstdint>
#include <filesystem>
#include <span>
#include <vector>

#include "engine/core/Result.h"

namespace Engine {

// Pixels of red, green, blue and opacity, by rows from the top.
struct Picture {
    int width = 0, height = 0;
    std::vector<std::uint8_t> pixels;

    Picture() = default;
    Picture(int width, int height)
        : width(width),
          height(height),
          pixels(static_cast<std::size_t>(width) * height * 4) {}

    std::uint8_t* At(int x, int y) { return pixels.data() + (static_cast<std::size_t>(y) * width + x) * 4; }
    const std::uint8_t* At(int x, int y) const { return const_cast<Picture*>(this)->At(x, y); }

    // A PNG, WebP, JPEG or GIF, whatever it is called; of one that moves the beginning. One too large for any
    // screen is refused, as files may come from outside.
    static Result<Picture> Read(const std::filesystem::path& file);
    static Result<Picture> From(std::span<const std::uint8_t> bytes);
    Result<> WritePng(const std::filesystem::path& file) const;
};

}  // namespace Engine
