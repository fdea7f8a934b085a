#pragma once

#include <map>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "game/editor/Brush.h"
#include "game/match3/level/Level.h"

namespace Rivoze::Source::Match3 {

// Paints the cells of a level. What covers several cells goes as a whole when one of them is painted over, so
// that the level can always be played.
class BoardPainter {
public:
    explicit BoardPainter(Level& level) : level(level) {}

    // A touch of a cell: the whole row, column or board where the brush says so. False when it doesn't fit
    // there.
    bool Paint(const Brush& brush, Coord cell);
    // A confetti machine is drawn from where it stands to where its paper ends.
    bool PaintConfettiMachine(const Brush& brush, Coord root, Coord end);

    // Puts spawners into the cells that a touch paints; those that are there already become like it.
    void PaintSpawner(const LevelSpawner& like, BrushMode mode, Coord cell);
    void EraseSpawner(BrushMode mode, Coord cell);

    // What single cells held that a smaller board has lost.
    using Cuttings = std::map<std::pair<int, int>, std::shared_ptr<LevelTile>>;
    // Gives the board another size and keeps all that still fits. Spawners of the top row stay on top.
    void Resize(int width, int height, Cuttings& cuttings);
    void Resize(int width, int height) {
        Cuttings cuttings;
        Resize(width, height, cuttings);
    }

private:
    int Index(Coord cell) const { return level.Index(cell.x, cell.y); }
    std::vector<Coord> Cells(BrushMode mode, Coord touched) const;
    // None where it would leave the board.
    std::vector<Coord> Rectangle(Coord corner, Coord size) const;

    void PutPiece(Coord cell, std::shared_ptr<LevelTile> piece);
    bool PutWideBlock(const Brush& brush, Coord corner);
    void PutElement(const Brush& brush, Coord cell);
    bool PutParcel(const Brush& brush, Coord corner);
    // Takes away what stands in a cell and reaches into others.
    void RemoveWideBlock(Coord cell);
    void RemoveWideElements(Coord cell);

    Level& level;
};

// The size in cells of a block that covers several, as its template says; none for others.
std::optional<Coord> WideSizeOf(SpecialBlockType type);

}  // namespace Rivoze::Source::Match3
