#pragma once

#include "game/match3/blockers/MultiPartBlock.h"

namespace Rivoze::Source::Match3 {

// Four cones of different colours, each in a cell of its own. A match takes the cone of its colour; whatever
// else strikes takes the next.
class IceCreamDisplay : public MultiPartBlock {
public:
    // Whether a cone still stands in that cell.
    bool HasConeInSpace(Coord cell) const;
    Engine::SceneObject& TargetingRoot() const override;
    Coord TargetingCell() const override;

protected:
    TileFxChild* PartHitBy(Engine::Name dmgOrigin) const override;

private:
    Coord CellOf(const TileFxChild& cone) const;
};

}  // namespace Rivoze::Source::Match3
