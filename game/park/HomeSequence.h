#pragma once

#include <vector>

#include "engine/ui/CanvasGroup.h"
#include "game/park/HomeStep.h"

namespace Game {

// What home shows one after the other. The objects below it are the list: the first whose step is due comes
// next, and when nothing is due home belongs to the player.
class HomeSequence : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<&HomeSequence::controls>(); }

    // Take no taps while a step is shown that wants the player's eye.
    Engine::Handle<Engine::CanvasGroup> controls;

    // None while home belongs to the player.
    const HomeStep* Current() const { return current; }

    void FirstFrame() override { Start(Run()); }

private:
    Engine::Routine Run();
    HomeStep* NextDue() const;

    std::vector<HomeStep*> steps;
    HomeStep* current = nullptr;
    bool hasInvited = false;
};

}  // namespace Game
