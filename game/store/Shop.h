#pragma once

#include <string>
#include <vector>

#include "engine/core/Tokens.h"
#include "game/state/PlayerSingleton.h"
#include "game/state/Stored.h"
#include "platform/core/VuderazPlatform.h"
#include "platform/store/Store.h"

namespace Game {

// The game's door into the platform's store, which may be shut: without servers nothing is sold.
class Shop : public PlayerSingleton<Shop> {
public:
    using Product = Vuderaz::Platform::Store::Product;
    using Content = Vuderaz::Platform::Store::Content;
    using Order = Vuderaz::Platform::Store::Order;

    // Of the game that is played.
    Engine::Handle<Vuderaz::Platform::VuderazPlatform> platform;

    // Whether it is known what is sold.
    bool IsReady() const { return GetContent() != nullptr; }
    const Vuderaz::Platform::Store::StoreContent* GetContent() const;
    const Product* Find(const std::string& productId) const;
    // The same as an offer sells it; without one, as it stands in the shop.
    std::optional<Product> FindOffered(const std::string& productId, const std::string& offerId) const;
    // Where the shop couldn't open at the start, it tries again.
    Engine::Task<Engine::Result<>> RefreshStoreContent();

    // The origin is for analytics. What goes with the payment is the price in dollars, the league's bonus,
    // and the offer's key. Unless the goods count at once, home shows first how they arrive.
    Engine::Task<Engine::Result<Content>> Buy(Product product, std::string origin,
                                              Vuderaz::Platform::TextMap metadata, bool countsAtOnce);
    // Hands over what was paid before and never arrived.
    Engine::Task<Engine::Result<std::vector<Order>>> SolvePendingOrders();

    // "$4.99", as the player pays it. Empty for what isn't known.
    std::string GetPriceFromSKU(const std::string& sku) const;

    // For something that the player wasn't asked about in this run, or long ago.
    Engine::Event<> paymentArrived;
    // So many dollars.
    Engine::Event<float> paid;
    // What was paid before has arrived.
    Engine::Event<> settled;
    // What is sold, or what it costs, may be another from now on.
    Engine::Event<> contentChanged;
    // One of a live offer, by the offer's key.
    Engine::Event<const std::string&> offerBought;

    // One at a time in the whole game.
    Engine::Tokens purchases;
    // Of what was paid before, and whether there may be some of that.
    Engine::Tokens settlings;
    bool mayOwe = false;
    // What has come since that began.
    std::vector<Content> handedOver;
    // What was settled so, until home has told it.
    struct Arrival {
        static auto Fields() { return Engine::Members<&Arrival::productId, &Arrival::content>(); }
        std::string productId;
        Content content;
    };
    Stored<std::vector<Arrival>> arrived{"arrivedPurchases"};

    void ForgetPlayer() { handedOver.clear(); }

private:
    Vuderaz::Platform::Store::Store* Store() const;
};

}  // namespace Game
