#include "game/level/popups/PurchasePopup.h"

#include "game/level/LevelEntryScene.h"
#include "game/state/AnalyticsHandler.h"
#include "game/state/GlobalManager.h"
#include "game/utils/NumberLocalizationExtensions.h"

namespace Rivoze::Source {

using Global::Scripts::Utils::NumberLocalizationExtensions;

void PurchasePopup::Show(const Offer& offer, std::string newReason,
                         std::function<void(int cost)> newOnBought) {
    nameText->SetText(offer.nameKey);
    picture->SetSprite(offer.sprite);
    cost = offer.cost;
    costText->SetText(NumberLocalizationExtensions::LocalizeIntegralNoDecimals(cost));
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
