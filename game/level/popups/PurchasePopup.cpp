#include "game/level/popups/PurchasePopup.h"

#include "engine/core/Format.h"
#include "game/level/LevelEntryScene.h"
#include "game/state/AnalyticsHandler.h"
#include "game/state/GlobalManager.h"

namespace Rivoze::Source {

void PurchasePopup::Show(const Offer& offer, std::string newReason,
                         std::function<void(int cost)> newOnBought) {
    nameText->SetText(offer.nameKey);
    picture->SetSprite(offer.sprite);
    cost = offer.cost;
    costText->SetText(Engine::Format("{0:N0}", cost));
    reason = std::move(newReason);
    onBought = std::move(newOnBought);
}

void PurchasePopup::OnBuyButtonPressed() {
    // Nothing is sold that nobody would get.
    if (!onBought) return Close();
    Game::TrackableInt& tickets = Game::GlobalManager::Instance().playerData.tickets;
    const bool canPay = tickets.Balance() >= cost;
    if (canPay || closesWithoutTickets) Close();
    if (!canPay) {
        static_cast<LevelEntryScene&>(*parentScene).OpenOutOfTicketsMenu();
        return;
    }
    tickets.Deduct(cost);
    AnalyticsHandler::Instance().CheckOutOfTickets(reason);
    onBought(cost);
}

}  // namespace Rivoze::Source
