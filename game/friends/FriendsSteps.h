#pragma once

#include "game/park/HomeStep.h"
#include "game/state/Stored.h"

namespace Game {

// Greets the friends who have come by the player's links.
class NewFriends : public HomeStep {
public:
    bool IsDue() const override;
    Engine::Routine Show() override;
    bool LetsPlayerGoOn() const override { return true; }

    void FirstFrame() override { Start(KeepBadge()); }
    void EveryFrame() override;

private:
    // The bar tells whether somebody would like to be a friend.
    Engine::Routine KeepBadge();
};

// Now and then players are asked to bring friends along.
class InviteFriends : public HomeStep {
public:
    static auto Fields() { return Engine::Members<>(); }

    bool IsDue() const override;
    Engine::Routine Show() override;
    bool IsInvitation() const override { return true; }
    bool GoesByLevel() const override { return true; }

private:
    // The dialog notes it.
    Stored<int> lastLevelShown{"referralInviteLastLevelShown"};
};

}  // namespace Game
