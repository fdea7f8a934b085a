#pragma once

#include "game/park/HomeStep.h"
#include "game/park/gains/Gains.h"

namespace Game {

// What was won elsewhere flies to where it is kept, and only then counts. Nothing else comes up, or turns the
// page, before all has landed.
class GainCollection : public HomeStep {
public:
    bool IsDue() const override { return Gains::AreWaiting() || Gains::AreOnTheirWay(); }
    Engine::Routine Show() override {
        Gains::Collect(Object().Position());
        while (Gains::AreOnTheirWay()) co_await Engine::NextFrame();
    }
    bool LetsPlayerGoOn() const override { return true; }
};

}  // namespace Game
