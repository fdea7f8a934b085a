#pragma once

#include "engine/ui/motion/FillingBar.h"

namespace Game {

// How far the next milestone of the star trail is. A star that was won fills it when it lands: see
// Gains::ShowStar.
class StarMeter : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<&StarMeter::bar>(); }

    // Takes in all stars that the player has by now.
    void FillUp();

    void WhenCreated() override;
    void WhenEnabled() override;

private:
    Engine::Handle<Engine::FillingBar> bar;
    int shown = 0;  // stars
};

}  // namespace Game
