#pragma once

#include "game/park/bins/FullBin.h"
#include "game/state/FeatureNames.h"

namespace Game {

// A full raid bin leads to another park's coins.
class RaidAward : public FullBin {
public:
    RaidAward() : FullBin(FeatureNames::Raid) {}

    bool IsDue() const override;
    bool MustBeSeen() const override;
    Engine::Routine Show() override;
};

}  // namespace Game
