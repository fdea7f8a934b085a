/*
 * Keeps the list of the player's offer records and tells the live offers when it changes. The
 * server's list replaces it at startup and after the shop has settled; in between, purchases are
 * counted here, so that a bought offer is known at once.
 */
#include "game/offers/OfferRecords.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "game/offers/LiveopsOffers.h"
#include "game/server/GameInitializer.h"
#include "game/server/ServerWrapper.h"
#include "game/state/Stored.h"
#include "game/store/Shop.h"
#include "protocol/Timestamps.h"
#include "protocol/offers.pb.h"
#include "protocol/primitives.pb.h"
#include "protocol/routes/OfferRoutes.h"
#include "protocol/startup.pb.h"

namespace Game {

using Rivoze::Server::Routes::OfferRoutes;

bool OfferRecords::HasBought(const std::string& key) const {
    return std::ranges::any_of(records, [&](const Record& record) {
        // Compares only the beginning: "starter-pack" finds "starter-pack_2". Records with a count
        // of 0 were seen but not bought, and don't match.
        return record.buyCount > 0 && record.offerId.starts_with(key);
    });
}

void OfferRecords::Listen() {
    GameInitializer::Instance().started.Subscribe(
        [](const protos::StartupResponse& told) { Instance().Take(told.offers_data()); });
}

void OfferRecords::Take(const protos::OffersData& told) {
    records.clear();
    for (const protos::PlayerOffer& offer : told.offers())
        records.push_back({offer.offer_id(), Protocol::ToDateTime(offer.first_display()), offer.buy_count()});
    // One may have been bought elsewhere, or the clock turned by which they end.
    LiveopsOffers::Instance().changed();
}

void OfferRecords::WhenCreated() {
    PlayerSingleton::WhenCreated();
    const Engine::Handle<OfferRecords> self(this);
    Shop::Instance().offerBought.Subscribe(self, [this](const std::string& key) { Count(key); });
    Shop::Instance().settled.Subscribe(self, [this] { Update(); });
}

void OfferRecords::Count(const std::string& key) {
    // Here the whole key must match. A first purchase adds a record with a count of 1, a second
    // makes it 2.
    const auto known = std::ranges::find(records, key, &Record::offerId);
    if (known == records.end()) {
        records.push_back({key, Engine::Clock::Current().UtcNow(), 1});
    } else {
        ++known->buyCount;
    }
    LiveopsOffers::Instance().changed();
}

void OfferRecords::Update() {
    // The handle is a parameter, not a capture, so it lives in the coroutine while the lambda
    // itself is gone. It is checked again after the wait. Without an answer the present records
    // stay.
    [](Engine::Handle<OfferRecords> self) -> Engine::Task<> {
        const auto answer =
            co_await ServerWrapper::Ask(OfferRoutes::Get, {}, ServerWrapper::Refusal::IsExpected);
        if (answer && self) self->Take(*answer);
    }(this);
}

void OfferRecords::NotifyDisplay(const std::string& productId) const {
    Stored<bool> isTold(productId);
    if (isTold.Get()) return;
    // Marked before the server is told, so a later call for the same product ends above.
    isTold.Set(true);
    protos::SingleString seen;
    seen.set_value(productId);
    ServerWrapper::Tell(OfferRoutes::ConfirmDisplay, seen);
}

}  // namespace Game
