#pragma once

#include <array>

#include "engine/draw/SpriteRenderer.h"

namespace Rivoze::Source::Match3 {

class BoardGrid;

// The board's frame on a cell beside it: an edge that depends on which neighbours are played on, and a small
// corner where one only touches it at a point.
class BorderTile : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<&BorderTile::spriteByNumTouching, &BorderTile::corners>(); }

    void Init(const BoardGrid& grid, int x, int y);

private:
    // None, one, two at a corner, three, and two that face each other or all four.
    std::vector<Engine::Name> spriteByNumTouching;
    // Upper right, lower right, lower left, upper left.
    std::vector<Engine::Handle<Engine::SceneObject>> corners;
};

}  // namespace Rivoze::Source::Match3
