#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/Name.h"
#include "game/state/RewardsManager.h"
#include "platform/core/TextMap.h"
#include "platform/store/StoreContent.h"

namespace Game {

// Something that is sold to this player: what it costs them, and what it brings them, as cards and dialogs
// show it. Made anew each time it is shown, since amounts grow with the player.
struct StoreProduct {
    enum class Type { SpecialBundle, Bundle, Currency, Offer, StarterPack, SeasonPass, PopcornSale };

    explicit StoreProduct(Vuderaz::Platform::Store::Product sold);
    // Of a live offer, which the game knows by this key.
    StoreProduct(Vuderaz::Platform::Store::Product sold, Type type, std::string offerKey);

    // As the store knows it.
    Vuderaz::Platform::Store::Product sold;
    Type type = Type::SpecialBundle;
    // None for what stands in the shop itself.
    std::string offerKey;

    // In the player's language.
    std::string title;
    // "$4.99". Empty for what costs tickets, or coins.
    std::string price;
    std::optional<Gain> cost;
    // In dollars: "4.99".
    std::string usdPrice;

    // Tickets and coins, and all else.
    std::vector<Gain> currencies, items;
    // So many tickets or coins lie in a heap of that size; some products have a picture of their own.
    Engine::Name PictureOf(const Gain& currency) const;
    Engine::Name picture;

    // What analytics wants to know of an attempt to buy it.
    Vuderaz::Platform::TextMap GetAnalyticsParameters(bool isBought) const;
};

}  // namespace Game
