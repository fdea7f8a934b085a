#include "game/level/popups/PurchasePopup.h"

#include "game/level/LevelEntryScene.h"
#include "game/server/TicketShop.h"
#include "game/sound/Sfx.h"
#include "game/utils/NumberLocalizationExtensions.h"

namespace Rivoze::Source {

using Game::TicketShop;
using Global::Scripts::Utils::NumberLocalizationExtensions;

void PurchasePopup::Show(const Offer& offer, std::function<void()> newShowBought) {
    nameText->SetText(offer.nameKey);
    picture->SetSprite(offer.sprite);
    costText->SetText(
        NumberLocalizationExtensions::LocalizeIntegralNoDecimals(TicketShop::PriceOf(offer.goods)));
    goods = offer.goods;
    showBought = std::move(newShowBought);
}

void PurchasePopup::OnBuyButtonPressed() {
    if (!goods) return Close();
    const bool isBought = TicketShop::BuyPack(*goods).IsSuccessful();
    if (isBought || closesWithoutTickets) Close();
    if (!isBought) {
        Scene<LevelEntryScene>().OpenOutOfTicketsMenu();
        return;
    }
    Game::PlaySFX("sfx_ui_btn_purchase_success");
    showBought();
}

}  // namespace Rivoze::Source
