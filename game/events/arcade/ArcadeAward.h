#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Spotlight.h"
#include "game/park/HomeLocks.h"
#include "game/park/HomeStep.h"
#include "game/park/bins/InventoryBin.h"
#include "game/state/Stored.h"

namespace Game {

// Blue candies have filled their bin: it brings tokens for the arcade.
class ArcadeAward : public HomeStep {
public:
    static auto Fields() {
        using Self = ArcadeAward;
        return Engine::Members<&Self::bin, &Self::button, &Self::amount, &Self::locks, &Self::darkness,
                               &Self::lit>();
    }

    bool IsDue() const override;
    Engine::Routine Show() override;
    bool MustBeSeen() const override { return IsDue(); }

private:
    void Report();

    Engine::Handle<InventoryBin> bin;
    Engine::Handle<Engine::SceneObject> button;  // where the tokens are kept
    Engine::Handle<Engine::Label> amount;        // of them, in the middle of the screen
    Engine::Handle<HomeLocks> locks;
    Engine::Handle<Engine::Spotlight> darkness;
    std::vector<Engine::Handle<Engine::SceneObject>> lit;  // all that this is about
    Stored<int> arcadeCounter{"arcadeCounter"};
};

}  // namespace Game
