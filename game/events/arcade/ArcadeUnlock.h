#pragma once

#include "engine/ui/Spotlight.h"
#include "game/park/HomeLocks.h"
#include "game/park/HomeStep.h"
#include "game/park/bins/InventoryBin.h"
#include "game/park/lessons/GenericOnboarding.h"

namespace Game {

// The arcade opens: the host shows its bin and the first tokens, and leads the player to the machine.
class ArcadeUnlock : public HomeStep {
public:
    static auto Fields() {
        using Self = ArcadeUnlock;
        return Engine::Members<&Self::bin, &Self::button, &Self::genericOnboarding, &Self::locks,
                               &Self::darkness, &Self::lit, &Self::hidden>();
    }

    bool IsDue() const override;
    Engine::Routine Show() override;
    bool MustBeSeen() const override { return IsDue(); }

private:
    Engine::Routine HandOverTokens();

    Engine::Handle<InventoryBin> bin;
    Engine::Handle<Engine::SceneObject> button;
    Engine::Handle<GenericOnboarding> genericOnboarding;
    Engine::Handle<HomeLocks> locks;
    Engine::Handle<Engine::Spotlight> darkness;
    std::vector<Engine::Handle<Engine::SceneObject>> lit;     // all that this is about
    std::vector<Engine::Handle<Engine::SceneObject>> hidden;  // while the machine is presented
};

// After the first visit he tells how to come back.
class ArcadeUnlockPost : public HomeStep {
public:
    static auto Fields() {
        using Self = ArcadeUnlockPost;
        return Engine::Members<&Self::button, &Self::genericOnboarding>();
    }

    bool IsDue() const override;
    Engine::Routine Show() override;

private:
    Engine::Handle<Engine::SceneObject> button;
    Engine::Handle<GenericOnboarding> genericOnboarding;
};

}  // namespace Game
