#pragma once

#include <array>
#include <cstdint>
#include <filesystem>
#include <vector>

// Colours by rows from the top, not multiplied by their opacity.
struct Picture {
    using Pixel = std::array<std::uint8_t, 4>;
    struct Area {
        int x = 0, y = 0, width = 0, height = 0;
    };

    int width = 0, height = 0;
    std::vector<Pixel> pixels;

    Picture() = default;
    Picture(int width, int height) : width(width), height(height), pixels(std::size_t(width) * height) {}

    Pixel& At(int x, int y) { return pixels[std::size_t(y) * width + x]; }
    const Pixel& At(int x, int y) const { return pixels[std::size_t(y) * width + x]; }

    // The smallest area that holds everything visible; one pixel of a picture that shows nothing.
    Area Visible() const;

    // A PNG or WebP file. Throws std::runtime_error when it can't be read.
    static Picture Read(const std::filesystem::path& file);
    void WritePng(const std::filesystem::path& file) const;
};
