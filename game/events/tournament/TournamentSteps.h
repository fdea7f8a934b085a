#pragma once

#include "game/park/HomeStep.h"

namespace Game {

// The last level is won, and home celebrates what comes now.
class TournamentBegins : public HomeStep {
public:
    bool IsDue() const override;
    Engine::Routine Show() override;
};

// A tournament has ended: where the player has come in, and what that brings.
class TournamentResults : public HomeStep {
public:
    bool IsDue() const override;
    Engine::Routine Show() override;
    // Until then no round counts for the next one.
    bool MustBeSeen() const override { return IsDue(); }
};

}  // namespace Game
