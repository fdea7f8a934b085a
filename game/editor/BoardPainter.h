#pragma once

#include <memory>
#include <optional>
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

    // Puts spawners into the cells that a touch paints, but for holes; those that are there already become
    // like it.
    void PaintSpawner(const LevelSpawner& like, BrushMode mode, Coord cell);
    void EraseSpawner(BrushMode mode, Coord cell);

private:
    int Index(Coord cell) const { return level.Index(cell.x, cell.y); }
    std::vector<Coord> Cells(BrushMode mode, Coord touched) const;
    // None where it would leave the board.
    std::vector<Coord> Rectangle(Coord corner, Coord size) const;

    void PutPiece(Coord cell, std::shared_ptr<LevelTile> piece);
    // None stands in a hole: it goes down as one is dug, and comes up again as it is filled.
    void MoveSpawner(Coord cell, bool isGround);
    bool PutWideBlock(const Brush& brush, Coord corner);
    void PutElement(const Brush& brush, Coord cell);
    bool PutParcel(const Brush& brush, Coord corner);
    void Cover(const std::vector<Coord>& cells, const std::shared_ptr<SpecialBlockTileMulti>& block);
    // Takes away what stands in a cell and reaches into others.
    void RemoveWideBlock(Coord cell);
    void RemoveWideElements(Coord cell);

    Level& level;
};

// What new cells hold.
std::shared_ptr<LevelTile> AnySweet();
// The same in one cell of a block that goes. What lay over and under the block stays.
std::shared_ptr<LevelTile> SweetInsteadOf(const SpecialBlockTileMulti& block);
// Holes and floors, where no piece ever is.
bool IsGround(const LevelTile* tile);
// Whether a parcel can lie over these cells. It holds blocks as a whole.
bool CanBeWrapped(const Level& level, const std::vector<Coord>& cells);
// The row in which the column goes on below that cell, beyond all holes; -1 where it ends.
int NextCellBelow(const Level& level, Coord cell);
// The size in cells of a block that covers several, as its template says; none for others.
std::optional<Coord> WideSizeOf(SpecialBlockType type);

}  // namespace Rivoze::Source::Match3
