#pragma once

#include "game/park/HomeStep.h"

namespace Game {

// For developers who let the game play by itself: home leads into the next level at once, and pays the fee if
// need be.
class AutoPlay : public HomeStep {
public:
    bool IsDue() const override;
    Engine::Routine Show() override;
};

}  // namespace Game
