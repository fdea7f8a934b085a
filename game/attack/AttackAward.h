#pragma once

#include "game/park/bins/FullBin.h"
#include "game/state/FeatureNames.h"

namespace Game {

// A full attack bin leads into somebody else's park.
class AttackAward : public FullBin {
public:
    AttackAward() : FullBin(FeatureNames::Attack) {}

    bool IsDue() const override;
    bool MustBeSeen() const override { return IsDue(); }
    Engine::Routine Show() override;

private:
    // The bin stays full, and home goes on. The next time somebody may be found.
    bool hasFoundNobody = false;
};

}  // namespace Game
