#pragma once

#include "game/park/HomeStep.h"

namespace Game {

// The last run ended in the middle of a raid. What it has brought waits, and is told before it is collected.
class UnfinishedRaid : public HomeStep {
public:
    bool IsDue() const override;
    Engine::Routine Show() override;
};

}  // namespace Game
