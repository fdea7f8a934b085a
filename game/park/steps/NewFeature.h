#pragma once

#include "game/park/HomeStep.h"
#include "game/park/LevelButton.h"

namespace Game {

// What the last level has opened goes to where it is played: the way into the next level.
class NewFeature : public HomeStep {
public:
    static auto Fields() { return Engine::Members<&NewFeature::levelButton>(); }

    // Who is in a hurry has it before it is there.
    static void Receive();

    bool IsDue() const override;
    Engine::Routine Show() override;
    bool LetsPlayerGoOn() const override { return true; }

private:
    Engine::Handle<LevelButton> levelButton;
};

}  // namespace Game
