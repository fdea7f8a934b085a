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

    static Result<Picture> ReadPng(const std::filesystem::path& file);
    // For files from outside: one too large for any screen is refused.
    static Result<Picture> FromPng(std::span<const std::uint8_t> bytes);
    Result<> WritePng(const std::filesystem::path& file) const;
};

}  // namespace Engine
