#pragma once

#include "engine/core/Math.h"

namespace Game {

// What white letters wear on a coloured ground, be it a card, a row or a ribbon. Text styles say the same in
// data.
struct Edges {
    static constexpr Engine::Color green{0.114f, 0.42f, 0.102f, 1}, blue{0.082f, 0.314f, 0.58f, 1},
        purple{0.306f, 0.114f, 0.541f, 1}, red{0.557f, 0.102f, 0.118f, 1};
};

}  // namespace Game
