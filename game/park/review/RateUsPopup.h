#pragma once

#include <vector>

#include "engine/ui/Image.h"
#include "game/scenes/Popup.h"

namespace Game {

// Takes a review of one to five stars, in the place of a store. It is written down where developers read it.
class RateUsPopup : public Popup {
public:
    static auto Fields() { return Popup::Fields() + Engine::Members<&RateUsPopup::stars>(); }
    static auto Operations() { return Popup::Operations() + Engine::Members<&RateUsPopup::Rate>(); }

    void Rate(int given);

private:
    std::vector<Engine::Handle<Engine::Image>> stars;
    bool isRated = false;
};

}  // namespace Game
