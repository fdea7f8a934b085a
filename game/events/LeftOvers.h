#pragma once

#include <string>

#include "engine/core/Name.h"
#include "game/park/HomeStep.h"

namespace Game {

// What the player had won in an event and never claimed, once it is over. See WaitingPrizes.
class LeftOvers : public HomeStep {
public:
    static auto Fields() {
        return Engine::Members<&LeftOvers::event, &LeftOvers::dialog, &LeftOvers::picture>();
    }

    bool IsDue() const override;
    Engine::Routine Show() override;

private:
    std::string event;     // as its runs are called: "season-pass"
    std::string dialog;    // tells of the end; none if nothing has to be told
    Engine::Name picture;  // before which the prizes lie
};

}  // namespace Game
