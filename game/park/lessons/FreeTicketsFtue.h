#pragma once

#include "engine/ui/AnimatedButton.h"
#include "game/park/HomeStep.h"
#include "game/park/lessons/GenericOnboarding.h"
#include "game/state/Stored.h"

namespace Game {

// When the first levels are behind them, the host shows players where free tickets come from.
class FreeTicketsFtue : public HomeStep {
public:
    static auto Fields() {
        return Engine::Members<&FreeTicketsFtue::genericOnboarding, &FreeTicketsFtue::ticketButton>();
    }

    bool IsDue() const override;
    Engine::Routine Show() override;
    bool GoesByLevel() const override { return true; }
    bool LetsPlayerGoOn() const override { return true; }

private:
    Engine::Handle<GenericOnboarding> genericOnboarding;
    Engine::Handle<Engine::AnimatedButton> ticketButton;
    Stored<int> ticketsReadyFtueComplete{"ticketsReadyFtueComplete"};
};

}  // namespace Game
