#pragma once

#include <string>

#include "engine/core/OrderedMap.h"
#include "game/park/HomeStep.h"

namespace Game {

// What the player had won in events and never claimed, once these are over. All of it comes at once, however
// many have ended meanwhile. See WaitingPrizes.
class LeftOvers : public HomeStep {
public:
    static auto Fields() { return Engine::Members<&LeftOvers::dialogs>(); }

    bool IsDue() const override;
    Engine::Routine Show() override;

private:
    // For each event, as its runs are called ("season-pass"), a dialog that begins with "park/Rewards". That
    // of the first event with prizes shows them all.
    Engine::OrderedMap<std::string, std::string> dialogs;
};

}  // namespace Game
