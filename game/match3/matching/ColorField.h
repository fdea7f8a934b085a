#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "game/match3/level/Coord.h"

namespace Rivoze::Source::Match3 {

class BoardGrid;

// The colours of a board as numbers, and the shapes that they form: all that matching needs to look at.
class ColorField {
public:
    static constexpr std::int8_t nothing = -1;

    // Of the candies that could match right now.
    static ColorField OfFreeCandies(const BoardGrid& grid);
    // Of all candies that lie on top and are not locked, the falling ones too.
    static ColorField OfCandiesOnTop(const BoardGrid& grid);

    int Width() const { return width; }
    int Height() const { return height; }
    std::int8_t At(int x, int y) const {
        return x >= 0 && y >= 0 && x < width && y < height ? colors[x + y * width] : nothing;
    }
    void Swap(Coord a, Coord b) { std::swap(colors[a.x + a.y * width], colors[b.x + b.y * width]); }

    using Cells = std::vector<Coord>;

    // Whether a line of three runs through the cell.
    bool IsInLine(int x, int y, Coord along) const;
    // The cells of one colour from here on, this one first.
    Cells Run(int x, int y, Coord step) const;

    // The shapes that have their joint or corner in the cell, in a fixed order. Joint first, then the arms,
    // then cells that lengthen them.
    std::vector<Cells> TShapes(int x, int y) const;
    std::vector<Cells> LShapes(int x, int y) const;
    // Four cells in a block that reaches from the cell to one side and up or down.
    bool IsSquare(int x, int y, Coord towards) const;
    // The cells around such a block that have its colour, in a fixed order.
    Cells AroundSquare(int x, int y, Coord towards) const;

private:
    ColorField(int width, int height)
        : width(width),
          height(height),
          colors(static_cast<std::size_t>(width * height), nothing) {}
    bool Same(int x, int y, Coord offset) const { return At(x + offset.x, y + offset.y) == At(x, y); }

    int width, height;
    std::vector<std::int8_t> colors;
};

}  // namespace Rivoze::Source::Match3
