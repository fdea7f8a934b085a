#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/offers/LiveopsOffers.h"
#include "game/store/StoreProduct.h"

namespace Game {

// An offer that the game shows in a dialog of its own. One of its products can be bought, and once.
struct ShownOffer {
    // What it is remembered by: "starter-pack_2".
    std::string key;
    Engine::DateTime end;
    std::vector<StoreProduct> products;
};

// Finds the offer of its kind that is on: starter packs come one after the other, each for so long after it
// was first shown, and each popcorn sale ends with its weekend. Whom they are for is for the service to say.
struct OfferRule {
    // "starter-pack" or "popcorn-sale", as offers call themselves.
    static const OfferRule& Named(const std::string& name);

    std::optional<ShownOffer> GetFirstValidOffer() const;
    // It comes by itself once. Then there is its button.
    bool CanForceDisplay() const;
    void MarkOfferSeen() const;
    // Each day its button asks to be pressed once.
    bool WasOpenedToday() const;
    void MarkOpenedToday() const;

    std::string name, nameForAnalytics, dialog;
    StoreProduct::Type type;
    // For so long after it was first shown, unless an offer says something else. Others end at a fixed time.
    std::chrono::seconds duration{};
};

}  // namespace Game
