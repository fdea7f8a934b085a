#pragma once

#include "game/park/HomeStep.h"

namespace Game {

class LiveEvent;

// Points that the last levels have brought fly to the buttons of their events, with the coins. A button takes
// them in as a GainTarget of its event's name.
class EventPoints : public HomeStep {
public:
    bool IsDue() const override;
    Engine::Routine Show() override;
    bool LetsPlayerGoOn() const override { return true; }

private:
    void LetFly(LiveEvent& event) const;
};

}  // namespace Game
