#pragma once

#include "game/match3/pieces/Element.h"

namespace Rivoze::Source::Match3 {

// What a sand castle leaves around it when it falls.
class Sand : public Element {
public:
    static constexpr int fullHealth = 2;

    // From a place on the board to its cell.
    void FlyIn(Engine::Vec3 from);
    // New sand falls onto it.
    void Refill();
};

}  // namespace Rivoze::Source::Match3
