#pragma once

#include <vector>

#include "engine/core/Math.h"
#include "game/match3/level/Coord.h"
#include "game/match3/level/PieceKinds.h"

namespace Rivoze::Source::Match3 {

class Candy;
class Element;
class Powerup;
class SpecialBlock;
class Swappable;
class Tile;
class Level;

// A cell: its piece, and what lies over and under that.
struct GridSpace {
    int x = 0, y = 0;
    Tile* tile = nullptr;
    std::vector<Element*> elements;
    // Pieces pass through a hole but never rest in it.
    bool isHole = false;
    bool isFloor = false;

    Element* GetElementAtLayer(int layer) const;
    // Whether something lies over the piece.
    bool IsCovered() const;
};

// Which piece stands where. Every question has an answer outside the board too: nothing.
class BoardGrid {
public:
    static constexpr float tileW = 1.3f, tileH = 1.3f;

    // Empty cells in the shape of a level.
    void Build(const Level& level);
    void Clear();

    int Width() const { return width; }
    int Height() const { return height; }
    bool Contains(int x, int y) const { return x >= 0 && x < width && y >= 0 && y < height; }
    int Index(int x, int y) const { return x + y * width; }
    // -1 outside the board.
    int GridIndex(int x, int y) const { return Contains(x, y) ? Index(x, y) : -1; }

    GridSpace* GetGridSpace(int x, int y) { return Contains(x, y) ? &cells[Index(x, y)] : nullptr; }
    const GridSpace* GetGridSpace(int x, int y) const {
        return const_cast<BoardGrid*>(this)->GetGridSpace(x, y);
    }
    std::vector<GridSpace>& Cells() { return cells; }
    // The cell in whose column and row half the board's width lies; none on a low board.
    // Promised to other programs.
    GridSpace* GetCenterGridSpace() { return GetGridSpace(width / 2, width / 2); }

    bool IsHoleTile(int x, int y) const;
    bool IsFloorTile(int x, int y) const;
    // Outside the board, a hole, or floor.
    bool IsOpen(int x, int y) const;
    // Where a piece in this cell stands; beyond the board as if it went on.
    Engine::Vec3 GetTilePosition(int x, int y) const;
    float GetTopOfBoardByColumn(int x) const;
    // From a cell to one that lies further right and up, with a margin around both.
    Engine::Rect AreaOf(Coord from, Coord to, float margin) const;

    // --- Pieces

    Tile* GetTile(int x, int y) const;
    Swappable* GetSwappable(int x, int y) const;
    // One that may match: at rest, free, with nothing over it.
    Candy* GetCandy(int x, int y, bool allowDamageLocked = false) const;
    Powerup* GetPowerup(int x, int y, bool allowMovingPowerups = false) const;
    SpecialBlock* GetSpecialBlock(int x, int y) const;
    // What a finger would meet.
    Tile* GetTileOrElementOnTop(int x, int y) const;

    // The topmost.
    Element* GetElement(int x, int y) const;
    Element* GetElement(int x, int y, int layer) const;
    Element* GetElementOnTop(int x, int y) const;
    Element* GetElementUnder(int x, int y) const;
    bool IsCovered(const Tile& tile) const;

    // Makes a piece that of a cell; none empties it. The cell it came from still holds it.
    void SetTile(Tile* tile, int x, int y);
    // Lays an element onto a cell, in place of one of its kind.
    void SetElement(Element& element, int x, int y);
    void RemoveElement(Element& element);
    // One came or went: those of its kind in and around its cell join into a new shape.
    void JoinAround(const Element& element);
    void SwapTileData(Tile& a, Tile& b);

    // Logs where cells and pieces don't agree on who stands where.
    void Validate() const;

    // Sideways before up and down, passing over one that is not allowed.
    static CardinalDirection GetDirection(int dx, int dy,
                                          CardinalDirection disallowed = CardinalDirection::None);

private:
    int width = 0, height = 0;
    std::vector<GridSpace> cells;
};

}  // namespace Rivoze::Source::Match3
