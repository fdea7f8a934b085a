#pragma once

#include <utility>

namespace Rivoze::Source::Utils {

// Cells of a grid, counted row by row. Promised to other programs.
struct IndexUtil {
    static constexpr std::pair<int, int> LinearToIndex2D(int linearIndex, int width) {
        return {linearIndex % width, linearIndex / width};
    }
    static constexpr int Index2DToLinear(int x, int y, int width) { return x + y * width; }
};

}  // namespace Rivoze::Source::Utils
