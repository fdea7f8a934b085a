#pragma once

#include "game/park/HomeStep.h"
#include "game/park/lessons/GenericOnboarding.h"
#include "game/state/Stored.h"

namespace Game {

// After some levels the host asks for the player's name, once, unless they have given it already.
class EnterNameFtue : public HomeStep {
public:
    static auto Fields() { return Engine::Members<&EnterNameFtue::genericOnboarding>(); }

    bool IsDue() const override;
    Engine::Routine Show() override;
    bool MustBeSeen() const override { return IsDue(); }
    bool GoesByLevel() const override { return true; }

private:
    Engine::Handle<GenericOnboarding> genericOnboarding;
    Stored<int> enterNameFtueComplete{"enterNameFtueComplete"};
};

}  // namespace Game
