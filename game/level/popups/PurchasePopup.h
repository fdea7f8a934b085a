#pragma once

#include <functional>
#include <optional>

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/scenes/Popup.h"
#include "localization/LocalizedText.h"

namespace protos {
enum AwardType : int;
}

namespace Rivoze::Source::Match3 {

// Sells a pack of one thing for tickets.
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
    // The player has what they bought when `showBought` is called.
    void Show(
        protos::AwardType newGoods, std::function<void()> showBought = [] {});

    Engine::Handle<Vuderaz::Localization::LocalizedText> nameText, descriptionText;

private:
    Engine::Handle<Engine::Image> picture;
    Engine::Handle<Engine::Label> costText;
    // Who has too few tickets is told so in its place, not above it.
    bool closesWithoutTickets = false;

    std::optional<protos::AwardType> goods;
    std::function<void()> showBought;
};

}  // namespace Rivoze::Source::Match3
