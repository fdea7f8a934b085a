#pragma once

#include "game/park/bins/FullBin.h"
#include "game/park/bins/ShieldCount.h"
#include "game/state/FeatureNames.h"
#include "rules/Shields.h"

namespace Game {

// A full shield bin brings a shield, or coins if there is no room for one.
class ShieldAward : public FullBin {
public:
    static auto Fields() { return FullBin::Fields() + Engine::Members<&ShieldAward::count>(); }

    ShieldAward() : FullBin(FeatureNames::Shield) {}

    bool IsDue() const override;
    bool MustBeSeen() const override;
    // Into the next level, say, while shields fly to their place. The reel is a dialog, and a lesson would
    // come up over what the player has opened.
    bool LetsPlayerGoOn() const override { return !MustBeSeen() && !bringsReel && IsExplained(); }
    Engine::Routine Show() override;

private:
    Engine::Routine EmptyBin(int shields);
    // The player has them already, and now sees them come.
    Engine::Routine ShowShields(int shields);
    void Report(const Rules::ShieldAwardInfo& award);

    Engine::Handle<ShieldCount> count;
    bool bringsReel = false;
    Stored<int> shieldWheelCounter{"shieldWheelCounter"};  // how often only coins came
};

}  // namespace Game
