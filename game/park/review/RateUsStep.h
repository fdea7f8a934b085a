#pragma once

#include "game/park/HomeStep.h"
#include "game/park/review/RateUs.h"

namespace Game {

// Asks for a review.
class RateUsStep : public HomeStep {
public:
    static auto Fields() { return Engine::Members<>(); }

    bool IsDue() const override { return RateUs::Instance().ShouldShow(); }
    Engine::Routine Show() override {
        RateUs::Instance().WaitForNext();
        return ShowDialog("park/review/RateUs");
    }
    bool IsInvitation() const override { return true; }
    bool GoesByLevel() const override { return true; }
};

}  // namespace Game
