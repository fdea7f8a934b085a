#pragma once

#include "game/events/MilestoneEvent.h"
#include "game/park/HomeStep.h"

namespace Game {

// What the last level has done to the player's total in an event. A prize that was won is opened in the
// event's dialog; anything less just counts at its button.
class MilestoneEventStep : public HomeStep {
public:
    static auto Fields() { return Engine::Members<&MilestoneEventStep::event>(); }

    bool IsDue() const override;
    Engine::Routine Show() override;
    bool LetsPlayerGoOn() const override { return !Event().IsWorthDialog(); }

private:
    MilestoneEvent& Event() const;

    std::string event;  // its feature, a FeatureNames value
};

}  // namespace Game
