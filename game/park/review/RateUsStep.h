#pragma once

#include "game/park/HomeStep.h"
#include "game/park/review/RateUs.h"
#include "game/park/steps/WinCelebration.h"

namespace Game {

// Asks for a review, of somebody who comes home from a won level.
class RateUsStep : public HomeStep {
public:
    static auto Fields() { return Engine::Members<&RateUsStep::win>(); }

    bool IsDue() const override { return win->HasCelebrated() && RateUs::Instance().ShouldShow(); }
    Engine::Routine Show() override {
        RateUs::Instance().WaitForNext();
        return ShowDialog("park/review/RateUs");
    }
    bool IsInvitation() const override { return true; }
    bool GoesByLevel() const override { return true; }

private:
    Engine::Handle<WinCelebration> win;
};

}  // namespace Game
