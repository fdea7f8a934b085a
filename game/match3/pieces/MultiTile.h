#pragma once

#include <vector>

#include "engine/core/Math.h"
#include "game/match3/level/Level.h"

namespace Rivoze::Source::Match3 {

class BoardGrid;

// A piece that covers several cells, all of which hold it.
class MultiTile {
public:
    virtual ~MultiTile() = default;

    int rootIndex = -1;
    int sizeX = 1, sizeY = 1;
    std::vector<Coord> coords;
    // One group of hits may strike it once for each of its cells.
    bool allowMultiDamage = false;

    void TakeShape(const MultiCell& record);
    // The middle of its cells, on the board.
    virtual Engine::Vec3 CenterPoint(const BoardGrid& grid) const;
};

}  // namespace Rivoze::Source::Match3
