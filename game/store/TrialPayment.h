#pragma once

#include "game/scenes/Popup.h"
#include "localization/LocalizedText.h"

namespace Game {

// Stands where a phone would ask for money.
class TrialPayment : public Popup {
public:
    static auto Fields() { return Popup::Fields() + Engine::Members<&TrialPayment::price>(); }
    static auto Operations() { return Popup::Operations() + Engine::Members<&TrialPayment::Pay>(); }

    void Pay() { onPaid(); }

    Engine::Handle<Vuderaz::Localization::LocalizedText> price;
    Engine::Event<> onPaid;
};

}  // namespace Game
