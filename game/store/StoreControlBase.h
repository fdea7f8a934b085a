#pragma once

#include <string>

#include "engine/async/Task.h"
#include "game/scenes/Popup.h"
#include "game/store/StoreProduct.h"

namespace Game {

// How a purchase ended, as the player was told.
enum class PurchaseResult {
    Done,
    // The player thought better of it, and has paid nothing.
    Canceled,
    // It is paid, and comes by itself later.
    Pending,
    SoldOut,
    OutOfTickets,
    Failed,
    // Another purchase was under way. The player was told nothing.
    Busy,
};

// The base of the screens that sell something, and the one way in which anything is bought:
//
//     const PurchaseResult result = co_await StoreControlBase::Buy(StoreProduct(*pass), "battlePassPopup");
class StoreControlBase : public Popup {
public:
    // Checks, lets the player pay, hands over and tells how it went. Ends when the player has closed what
    // told them. The origin is for analytics, as is the place where the player was if that has another name.
    static Engine::Task<PurchaseResult> Buy(StoreProduct product, std::string origin, std::string place = {});
    // Hands over what was paid, or won, and didn't arrive: the game may have ended in between.
    static Engine::Task<> SolvePendingOrders();

    // Without servers there is nothing to sell.
    bool CanOpen() const override;
};

}  // namespace Game
