#pragma once

#include <string>

#include "game/scenes/Popup.h"
#include "game/store/StoreControlBase.h"

namespace Game {

// What the player sees of a purchase. It shows and asks, and decides nothing.
struct PurchaseDialogs {
    // Keeps fingers off until somebody closes it.
    static Popup* Wait();
    // How it went. None for what isn't told, or where nothing can open now.
    static Popup* Tell(const StoreProduct& product, PurchaseResult result);
    // Computers have no payment of their own, and nobody pays with money here.
    static Engine::Task<bool> AskToPay(std::string price);
    static bool AreAskingToPay() { return AskingToPay() != nullptr; }
    // The purchase has ended, be it that an earlier payment has arrived: nobody is to pay once more.
    static void StopAskingToPay();

private:
    static Popup* AskingToPay();

    static inline Engine::Handle<Popup> waiting;
};

}  // namespace Game
