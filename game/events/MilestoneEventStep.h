#pragma once

#include "game/events/MilestoneEvent.h"
#include "game/park/HomeStep.h"

namespace Game {

// What the last level has done to the player's total in an event. A prize that was won is opened in the
// event's dialog; anything less just flies to its button.
class MilestoneEventStep : public HomeStep {
public:
    static auto Fields() {
        using Self = MilestoneEventStep;
        return Engine::Members<&Self::event, &Self::button, &Self::levelButton>();
    }

    bool IsDue() const override;
    Engine::Routine Show() override;
    bool LetsPlayerGoOn() const override { return !Event().IsWorthDialog(); }

private:
    MilestoneEvent& Event() const;
    // What was done in the level flies to the event's button, and counts there.
    void LetFly();

    std::string event;  // its feature, a FeatureNames value
    Engine::Handle<Engine::SceneObject> button, levelButton;
    bool isFlying = false;
};

}  // namespace Game
