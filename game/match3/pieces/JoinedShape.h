#pragma once

#include <array>
#include <cstddef>

#include "game/match3/level/Coord.h"

namespace Rivoze::Source::Match3 {

// Which picture a cell shows of something that joins with its neighbours into one shape, and how that is
// turned.
struct JoinedShape {
    // Alone, with one neighbour, two at a corner, three, four, two that face each other.
    std::size_t pattern = 0;
    float Degrees() const { return -90.0f * static_cast<float>(turns); }

    // Left, up, right, down: one quarter turn clockwise from each to the next.
    static constexpr std::array<Coord, 4> sides{{{-1, 0}, {0, 1}, {1, 0}, {0, -1}}};

    static JoinedShape Of(const std::array<bool, 4>& touches);
    template <class Joins>
    static JoinedShape At(Coord cell, Joins&& joins) {
        std::array<bool, 4> touches;
        for (std::size_t side = 0; side < 4; ++side) touches[side] = joins(cell + sides[side]);
        return Of(touches);
    }

    // Where it bends round a free cell: up left, up right, down left, down right.
    template <class Joins, class IsFree>
    static std::array<bool, 4> InnerCornersAt(Coord cell, Joins&& joins, IsFree&& isFree) {
        constexpr std::array<Coord, 4> diagonals{{{-1, 1}, {1, 1}, {-1, -1}, {1, -1}}};
        std::array<bool, 4> corners;
        for (std::size_t i = 0; i < 4; ++i) {
            const Coord beyond = cell + diagonals[i];
            corners[i] = isFree(beyond) && joins(Coord{beyond.x, cell.y}) && joins(Coord{cell.x, beyond.y});
        }
        return corners;
    }

    int turns = 0;
};

}  // namespace Rivoze::Source::Match3
