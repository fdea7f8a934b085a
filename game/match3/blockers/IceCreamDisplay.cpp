/*
 * Ties each cone to a cell by its place in `parts`, and picks the cone that a hit or a targeting
 * piece goes for.
 */
#include "game/match3/blockers/IceCreamDisplay.h"

#include "game/match3/blockers/TileFxChild.h"
#include "game/match3/pieces/DamageOrigin.h"

namespace Rivoze::Source::Match3 {

// The template lists the cones row by row, the lower one first.
Coord IceCreamDisplay::CellOf(const TileFxChild& cone) const {
    // With `sizeX` 2, the cone at index 3 is in column 3 % 2 = 1 and row 3 / 2 = 1 of the block.
    const auto place = static_cast<int>(std::ranges::find(parts, &cone) - parts.begin());
    return GetCoord() + Coord{place % sizeX, place / sizeX};
}

bool IceCreamDisplay::HasConeInSpace(Coord cell) const {
    return std::ranges::any_of(
        parts, [&](const TileFxChild* cone) { return !cone->HasPopped() && CellOf(*cone) == cell; });
}

Engine::SceneObject& IceCreamDisplay::TargetingRoot() const {
    const TileFxChild* cone = FirstPart();
    return cone ? cone->Object() : Object();
}

Coord IceCreamDisplay::TargetingCell() const {
    const TileFxChild* cone = FirstPart();
    return cone ? CellOf(*cone) : GetCoord();
}

TileFxChild* IceCreamDisplay::PartHitBy(Engine::Name dmgOrigin) const {
    // When no cone of the hit's colour is left, the first that still stands goes instead.
    TileFxChild* cone = FirstPart(MatchTools::DmgInfoToColor(dmgOrigin));
    return cone ? cone : FirstPart();
}

}  // namespace Rivoze::Source::Match3
