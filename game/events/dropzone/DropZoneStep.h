#pragma once

#include "game/events/dropzone/DropZone.h"
#include "game/park/HomeStep.h"

namespace Game {

// What the last level has done to the player's streak. A crate that was won comes down in the event's dialog,
// and so is seen how crates are lost; any other win just counts at the event's button.
class DropZoneStep : public HomeStep {
public:
    bool IsDue() const override;
    Engine::Routine Show() override;
    bool LetsPlayerGoOn() const override { return !IsWorthDialog(); }

private:
    static bool IsWorthDialog();
};

}  // namespace Game
