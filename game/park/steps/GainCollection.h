#pragma once

#include "game/park/CurrencyMeter.h"
#include "game/park/HomeStep.h"

namespace Game {

// Tickets and coins that were won elsewhere fly to their meters, and only then count.
class GainCollection : public HomeStep {
public:
    static auto Fields() { return Engine::Members<&GainCollection::meters>(); }

    bool IsDue() const override;
    Engine::Routine Show() override;
    bool LetsPlayerGoOn() const override { return true; }

private:
    std::vector<Engine::Handle<CurrencyMeter>> meters;
};

}  // namespace Game
