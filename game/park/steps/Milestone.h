#pragma once

#include "game/park/HomeStep.h"
#include "game/park/trail/StarTrail.h"

namespace Game {

// Presents what the star trail gives for the last star.
class Milestone : public HomeStep {
public:
    bool IsDue() const override { return StarTrail::Instance().IsMilestoneWaiting(); }
    Engine::Routine Show() override {
        co_await ShowDialog("park/Milestone");
        StarTrail::Instance().TakeMilestone();
    }
    bool MustBeSeen() const override { return IsDue(); }
};

}  // namespace Game
