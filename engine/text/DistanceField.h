#pragma once

#include <cstdint>
#include <vector>

namespace Engine {

// How much of each pixel a shape covers, from 0 to 255, by rows from the top.
struct Coverage {
    Coverage(int width, int height)
        : width(width),
          height(height),
          pixels(static_cast<std::size_t>(width) * height) {}

    std::uint8_t& At(int x, int y) { return pixels[static_cast<std::size_t>(y) * width + x]; }
    // Nothing lies beyond the borders.
    int From(int x, int y) const {
        return x < 0 || y < 0 || x >= width || y >= height ? 0
                                                           : pixels[static_cast<std::size_t>(y) * width + x];
    }

    int width, height;
    std::vector<std::uint8_t> pixels;
};

// Turns a shape into the distances from its outline: 128 lies on it, and `reach` pixels make the way to 0
// outside and to 255 inside.
std::vector<std::uint8_t> DistancesFromOutline(const Coverage& shape, int reach);

}  // namespace Engine
