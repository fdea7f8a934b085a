/*
 * Show prepares the popup for one kind of goods and keeps it for the buy button, which pays
 * through TicketShop.
 */
#include "game/level/popups/PurchasePopup.h"

#include "game/level/LevelEntryScene.h"
#include "game/server/TicketShop.h"
#include "game/sound/Sfx.h"
#include "game/ui/NumberText.h"
#include "rules/Goods.h"

namespace Rivoze::Source::Match3 {

using Game::TicketShop;

void PurchasePopup::Show(protos::AwardType newGoods, std::function<void()> newShowBought) {
    const Rules::GoodsKind& kind = Rules::KindOf(newGoods);
    nameText->SetText(std::string(kind.nameKey));
    picture->SetSprite(kind.picture);
    costText->SetText(Game::NumberText(TicketShop::PriceOf(newGoods)));
    goods = newGoods;
    showBought = std::move(newShowBought);
}

void PurchasePopup::OnBuyButtonPressed() {
    // Without an earlier Show there is nothing to sell.
    if (!goods) return Close();
    const bool isBought = TicketShop::BuyPack(*goods).IsSuccessful();
    // A failed purchase leaves the popup open behind the ticket menu unless closesWithoutTickets
    // is set.
    if (isBought || closesWithoutTickets) Close();
    if (!isBought) {
        Scene<LevelEntryScene>().OpenOutOfTicketsMenu();
        return;
    }
    Game::PlaySFX("sfx_ui_btn_purchase_success");
    // Must hold a callable by now, as calling an empty std::function throws.
    showBought();
}

}  // namespace Rivoze::Source::Match3
