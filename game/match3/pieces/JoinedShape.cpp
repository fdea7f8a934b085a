/*
 * Turns the four touch flags of a cell into a picture number and a count of quarter turns: the
 * number of flags set picks the picture, the first side that fits sets the turn.
 */
#include "game/match3/pieces/JoinedShape.h"

#include <algorithm>

namespace Rivoze::Source::Match3 {

JoinedShape JoinedShape::Of(const std::array<bool, 4>& touches) {
    const auto firstSide = [&](auto&& fits) {
        int side = 0;
        while (side < 3 && !fits(side)) ++side;
        return side;
    };
    const auto count = static_cast<std::size_t>(std::ranges::count(touches, true));
    switch (count) {
        case 1: return {count, firstSide([&](int side) { return touches[side]; })};
        case 3: return {count, firstSide([&](int side) { return !touches[side]; })};
        case 2:
            if (touches[0] == touches[2]) return {5, touches[0] ? 0 : 1};
            // Left and up touching gives 2, as right and down are free.
            return {count, firstSide([&](int side) { return !touches[side] && !touches[(side + 1) % 4]; })};
        default: return {count, 0};
    }
}

}  // namespace Rivoze::Source::Match3
