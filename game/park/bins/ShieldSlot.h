#pragma once

#include "engine/ui/motion/RollingNumber.h"
#include "game/park/bins/SingleReelSlot.h"
#include "game/scenes/Popup.h"

namespace Game {

// A shield that finds no place turns into coins, and a wheel shows into how many. They are booked already.
class ShieldSlot : public Popup {
public:
    static auto Fields() {
        using Self = ShieldSlot;
        return Popup::Fields() + Engine::Members<&Self::reel, &Self::shields, &Self::prize, &Self::amount,
                                                 &Self::collectButton>();
    }

    // None if it can't open now.
    static ShieldSlot* Open(int coins);

    void WhenDisabled() override;

private:
    Engine::Routine Spin(int coins);

    Engine::Handle<SingleReelSlot> reel;
    std::vector<Engine::Handle<Engine::SceneObject>> shields;  // as many as anybody can have
    Engine::Handle<Engine::SceneObject> prize, collectButton;
    Engine::Handle<Engine::Label> amount;
};

}  // namespace Game
