#pragma once

#include "game/park/HomeStep.h"
#include "game/park/lessons/GenericOnboarding.h"
#include "game/park/pages/HomePage.h"
#include "game/state/Stored.h"

namespace Game {

// The host shows players the leagues, once these are open to them.
class LeagueLesson : public HomeStep {
public:
    static auto Fields() { return Engine::Members<&LeagueLesson::page, &LeagueLesson::genericOnboarding>(); }

    bool IsDue() const override;
    Engine::Routine Show() override;
    bool IsInvitation() const override { return true; }
    bool GoesByLevel() const override { return true; }

private:
    Engine::Handle<HomePage> page;
    Engine::Handle<GenericOnboarding> genericOnboarding;
    Stored<int> leaguesOnboardingDone{"leaguesOnboardingDone"};
};

// A league has ended: where the player has come in, where that leads, and what it brings.
class LeagueResults : public HomeStep {
public:
    static auto Fields() { return Engine::Members<>(); }

    bool IsDue() const override;
    Engine::Routine Show() override;
    // Until then no level counts for the next one.
    bool MustBeSeen() const override { return IsDue(); }
};

}  // namespace Game
