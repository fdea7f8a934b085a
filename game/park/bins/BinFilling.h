#pragma once

#include "game/park/HomeStep.h"
#include "game/park/bins/InventoryBin.h"

namespace Game {

// What levels have collected goes into the bins, all at the same time.
class BinFilling : public HomeStep {
public:
    static auto Fields() { return Engine::Members<&BinFilling::bins>(); }

    bool IsDue() const override;
    Engine::Routine Show() override;
    bool LetsPlayerGoOn() const override { return true; }

private:
    std::vector<Engine::Handle<InventoryBin>> bins;
};

}  // namespace Game
