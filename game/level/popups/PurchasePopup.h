#pragma once

#include <functional>

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/scenes/Popup.h"
#include "localization/LocalizedText.h"

namespace Rivoze::Source {

// Sells three of one thing for tickets.
class PurchasePopup : public Game::Popup {
public:
    static auto Fields() {
        using Self = PurchasePopup;
        return Popup::Fields() + Engine::Members<&Self::nameText, &Self::descriptionText, &Self::picture,
                                                 &Self::costText, &Self::closesWithoutTickets>();
    }
    static auto Operations() {
        return Popup::Operations() + Engine::Members<&PurchasePopup::OnBuyButtonPressed>();
    }

    void OnBuyButtonPressed();

protected:
    struct Offer {
        const char* nameKey;
        const char* sprite;
        int cost;
    };
    // `reason` tells analytics for what the tickets were spent.
    void Show(const Offer& offer, std::string reason, std::function<void(int cost)> onBought);

    Engine::Handle<Vuderaz::Localization::LocalizedText> nameText, descriptionText;

private:
    Engine::Handle<Engine::Image> picture;
    Engine::Handle<Engine::Label> costText;
    // Who has too few tickets is told so in its place, not above it.
    bool closesWithoutTickets = false;

    int cost = 0;
    std::string reason;
    std::function<void(int cost)> onBought;
};

}  // namespace Rivoze::Source
