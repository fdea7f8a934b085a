#pragma once

#include <array>
#include <string>

#include "engine/data/Members.h"

namespace Rivoze::Source::Match3 {

// A cell of the board: x from the left, y from the bottom row up.
struct Coord {
    int x = 0, y = 0;

    static constexpr auto Fields() {
        return Engine::Members<Engine::As("X", &Coord::x), Engine::As("Y", &Coord::y)>();
    }

    std::string ToString() const { return "(" + std::to_string(x) + ", " + std::to_string(y) + ")"; }
    friend constexpr Coord operator+(Coord a, Coord b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr bool operator==(Coord, Coord) = default;
};

struct CoordHelper {
    // Right, up, left, down.
    static constexpr std::array<Coord, 4> directions{{{1, 0}, {0, 1}, {-1, 0}, {0, -1}}};
    // Stands for no cell.
    static constexpr Coord negative{-1, -1};
};

}  // namespace Rivoze::Source::Match3
