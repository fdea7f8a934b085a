#pragma once

#include "game/park/HomeStep.h"

namespace Game {

// Settles at home what was paid before and never arrived, and tells the player. The goods themselves are
// among the gains.
class ArrivedPurchases : public HomeStep {
public:
    bool IsDue() const override;
    Engine::Routine Show() override;

    void FirstFrame() override;
};

}  // namespace Game
