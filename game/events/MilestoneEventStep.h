#pragma once

#include "game/events/MilestoneEvent.h"
#include "game/park/HomeStep.h"

namespace Game {

// What the last level has done to the player's total in an event, where it is worth the event's dialog: a
// prize that was won is opened there. Anything less just flies to its button.
class MilestoneEventStep : public HomeStep {
public:
    static auto Fields() { return Engine::Members<&MilestoneEventStep::event>(); }

    bool IsDue() const override;
    Engine::Routine Show() override;
    bool MustBeSeen() const override { return IsDue(); }

private:
    MilestoneEvent& Event() const;

    std::string event;  // its feature, a FeatureNames value
};

}  // namespace Game
