#pragma once

#include "engine/ui/Label.h"
#include "game/scenes/Popup.h"

namespace Game {

// Tells what a raid has brought whose end the player hasn't seen. When it closes, the coins fly to their
// meter.
class UnfinishedRaidPopUp : public Popup {
public:
    static auto Fields() { return Popup::Fields() + Engine::Members<&UnfinishedRaidPopUp::valueLabel>(); }

    void WhenCreated() override;

private:
    Engine::Handle<Engine::Label> valueLabel;
};

}  // namespace Game
