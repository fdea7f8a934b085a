/*
 * Copies the colours of a board into a flat grid and finds lines, T's, L's and blocks of one
 * colour in the copy, so a swap can be tried without moving a piece. Cells without a fitting candy
 * hold `nothing`, and places off the board read as that too. Two such cells count as alike, so
 * apart from Run the searches expect to start at a cell with a colour.
 */
#include "game/match3/matching/ColorField.h"

#include <array>

#include "game/match3/board/BoardGrid.h"
#include "game/match3/pieces/Candy.h"

namespace Rivoze::Source::Match3 {

ColorField ColorField::OfFreeCandies(const BoardGrid& grid) {
    ColorField field(grid.Width(), grid.Height());
    for (int y = 0; y < field.height; ++y) {
        for (int x = 0; x < field.width; ++x) {
            if (const Candy* candy = grid.GetCandy(x, y)) {
                field.colors[x + y * field.width] = static_cast<std::int8_t>(candy->color);
            }
        }
    }
    return field;
}

ColorField ColorField::OfCandiesOnTop(const BoardGrid& grid) {
    ColorField field(grid.Width(), grid.Height());
    for (int y = 0; y < field.height; ++y) {
        for (int x = 0; x < field.width; ++x) {
            const Candy* candy = As<Candy>(grid.GetTileOrElementOnTop(x, y));
            if (candy && !candy->DamageLocked()) {
                field.colors[x + y * field.width] = static_cast<std::int8_t>(candy->color);
            }
        }
    }
    return field;
}

bool ColorField::IsInLine(int x, int y, Coord along) const {
    const auto same = [&](int steps) { return Same(x, y, {along.x * steps, along.y * steps}); };
    // The cell may be the first, the middle or the last of the three.
    return (same(1) && (same(2) || same(-1))) || (same(-1) && same(-2));
}

ColorField::Cells ColorField::Run(int x, int y, Coord step) const {
    Cells cells;
    const std::int8_t color = At(x, y);
    // Ends at the edge without a test of its own, since At gives `nothing` there. A step of {0, 0}
    // would not end.
    for (; color != nothing && At(x, y) == color; x += step.x, y += step.y) cells.push_back({x, y});
    return cells;
}

std::vector<ColorField::Cells> ColorField::TShapes(int x, int y) const {
    struct Shape {
        std::array<Coord, 4> arms;
        std::array<Coord, 4> more;
    };
    // By the way the stem points: right, left, down, up.
    static constexpr std::array<Shape, 4> shapes{{
        {{{{1, 0}, {2, 0}, {0, -1}, {0, 1}}}, {{{-1, 0}, {3, 0}, {0, 2}, {0, -2}}}},
        {{{{-1, 0}, {-2, 0}, {0, -1}, {0, 1}}}, {{{1, 0}, {-3, 0}, {0, 2}, {0, -2}}}},
        {{{{-1, 0}, {1, 0}, {0, -1}, {0, -2}}}, {{{0, 1}, {0, -3}, {2, 0}, {-2, 0}}}},
        {{{{-1, 0}, {1, 0}, {0, 1}, {0, 2}}}, {{{0, -1}, {0, 3}, {2, 0}, {-2, 0}}}},
    }};
    std::vector<Cells> found;
    const auto same = [&](Coord offset) { return Same(x, y, offset); };
    // The four arms are required, while cells in `more` join one by one if they fit, so a shape
    // has 5 to 9 cells. A plus with arms of two cells is found four times, once for each stem.
    for (const auto& [arms, more] : shapes) {
        if (!std::ranges::all_of(arms, same)) continue;
        Cells& cells = found.emplace_back(Cells{{x, y}});
        for (const Coord offset : arms) cells.push_back(Coord{x, y} + offset);
        for (const Coord offset : more) {
            if (same(offset)) cells.push_back(Coord{x, y} + offset);
        }
    }
    return found;
}

std::vector<ColorField::Cells> ColorField::LShapes(int x, int y) const {
    std::vector<Cells> found;
    for (const auto [dx, dy] : {Coord{1, 1}, Coord{1, -1}, Coord{-1, 1}, Coord{-1, -1}}) {
        if (!Same(x, y, {dx, 0}) || !Same(x, y, {0, dy}) || !Same(x, y, {2 * dx, 0}) ||
            !Same(x, y, {0, 2 * dy}))
            continue;
        // With a coloured corner, the tests above guarantee three cells in each run, so the
        // indices below are valid; [0] is the corner. Runs of 4 and 3 give 6 cells.
        const Cells across = Run(x, y, {dx, 0}), upright = Run(x, y, {0, dy});
        Cells& cells = found.emplace_back(Cells{{x, y}});
        cells.insert(cells.end(), {across[1], across[2], upright[1], upright[2]});
        cells.insert(cells.end(), across.begin() + 3, across.end());
        cells.insert(cells.end(), upright.begin() + 3, upright.end());
    }
    return found;
}

bool ColorField::IsSquare(int x, int y, Coord towards) const {
    return Same(x, y, {towards.x, 0}) && Same(x, y, {0, towards.y}) && Same(x, y, towards);
}

ColorField::Cells ColorField::AroundSquare(int x, int y, Coord towards) const {
    // Around a block to the upper right, clockwise from the left of its lower left cell.
    static constexpr std::array<Coord, 8> around{
        {{-1, 0}, {-1, 1}, {0, 2}, {1, 2}, {2, 1}, {2, 0}, {1, -1}, {0, -1}}};
    Cells cells;
    for (const Coord offset : around) {
        // Mirrors the table: for towards {-1, 1} the offset {2, 1} becomes {-2, 1}. Mirroring one
        // axis makes the order anticlockwise, which matters to callers that take the first cell.
        const Coord turned{offset.x * towards.x, offset.y * towards.y};
        if (Same(x, y, turned)) cells.push_back(Coord{x, y} + turned);
    }
    return cells;
}

}  // namespace Rivoze::Source::Match3
