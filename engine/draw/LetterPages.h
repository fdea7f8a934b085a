#pragma once

#include <algorithm>
#include <cstdint>
#include <span>
#include <vector>

#include "engine/core/Service.h"

namespace Engine {

// The pages that letters are drawn from: whoever sets text puts a letter there when it is first needed, and a
// renderer takes over what has changed. A pixel tells the distance from the letter's outline: 128 lies on it,
// more is inside.
class LetterPages : public Service<LetterPages> {
public:
    static constexpr int size = 1024;  // pixels each way

    struct Page {
        std::vector<std::uint8_t> pixels;  // by rows from the top
        std::uint32_t changes = 0;
    };

    std::uint8_t Add() {
        pages.push_back({std::vector<std::uint8_t>(std::size_t(size) * size), 0});
        return static_cast<std::uint8_t>(pages.size() - 1);
    }
    // Puts down a picture, given by rows from the top; x and y count from the page's upper left.
    void Write(std::uint8_t page, int x, int y, int width, int height,
               std::span<const std::uint8_t> picture) {
        Page& to = pages.at(page);
        for (int row = 0; row < height; ++row) {
            const auto from = picture.subspan(std::size_t(row) * width, width);
            std::copy(from.begin(), from.end(), to.pixels.begin() + std::size_t(y + row) * size + x);
        }
        ++to.changes;
    }
    const std::vector<Page>& Pages() const { return pages; }

private:
    std::vector<Page> pages;
};

}  // namespace Engine
