#pragma once

#include <vector>

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/scenes/Popup.h"

namespace Game {

// Tells how many shields keep the player's park, and for how many there is room.
class ParkShieldInfoPopup : public Popup {
public:
    static auto Fields() {
        using Self = ParkShieldInfoPopup;
        return Popup::Fields() + Engine::Members<&Self::shields, &Self::protectionLevelDisplay>();
    }

    void WhenCreated() override;

private:
    std::vector<Engine::Handle<Engine::Image>> shields;  // as many as anybody can have
    Engine::Handle<Engine::Label> protectionLevelDisplay;
};

}  // namespace Game
