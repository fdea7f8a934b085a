/*
 * Keeps a row for an offer the first time its display is confirmed, and tells the game about these
 * rows together with the offers bought. Note writes the rows, SeenBy reads back those of the
 * turn's player, oldest first, and Describe sets them beside what the orders hold. The start of
 * the game gets the same answer as the Get route.
 */
#include <algorithm>

#include "backend/game/Feature.h"
#include "protocol/Timestamps.h"
#include "protocol/offers.pb.h"
#include "protocol/primitives.pb.h"
#include "protocol/routes/OfferRoutes.h"

namespace Backend::Routes {
namespace {

using Rivoze::Server::Routes::OfferRoutes;

// Offers are known by their first product.
struct SeenOffer {
    static constexpr auto table = "seen_offers", key = "tenant, player, offer";
    static auto Fields() {
        using Own = SeenOffer;
        return Engine::Members<&Own::tenant, &Own::player, &Own::offer, &Own::firstSeen>();
    }

    // Note fills these by position, so their order has to match the braces there.
    std::string tenant, player, offer;
    Engine::DateTime firstSeen{};
};

std::vector<SeenOffer> SeenBy(Turn& turn) {
    return turn.world.memory.All<SeenOffer>().Find("WHERE tenant = ? AND player = ? ORDER BY firstSeen",
                                                   {turn.player.tenant, turn.player.id});
}

// Those that were seen, by their product, and those that were bought, by their key.
protos::OffersData Describe(Turn& turn) {
    protos::OffersData data;
    for (const SeenOffer& seen : SeenBy(turn)) {
        auto& told = *data.add_offers();
        told.set_offer_id(seen.offer);
        *told.mutable_first_display() = Protocol::ToTimestamp(seen.firstSeen);
    }
    // Nothing is merged: these entries follow those of the first loop, and only they carry a buy
    // count.
    for (const auto& bought : turn.world.orders.OffersOf({turn.player.tenant, turn.player.id})) {
        auto& told = *data.add_offers();
        told.set_offer_id(bought.offer);
        *told.mutable_first_display() = Protocol::ToTimestamp(bought.first);
        told.set_buy_count(bought.count);
    }
    return data;
}

void Note(Turn& turn, const protos::SingleString& product) {
    const std::vector<SeenOffer> seen = SeenBy(turn);
    const bool isKnown = std::ranges::find(seen, product.value(), &SeenOffer::offer) != seen.end();
    // A repeat returns before Save, so firstSeen stays the time of the first display. A product
    // that is no name, or one beyond Bounds::mostRows rows for this player, is dropped without an
    // error.
    if (isKnown || !Bounds::IsName(product.value()) || seen.size() >= Bounds::mostRows) return;
    turn.world.memory.All<SeenOffer>().Save({turn.player.tenant, turn.player.id, product.value(), turn.now});
}

void TellAtStart(Turn& turn, protos::StartupResponse& response) {
    *response.mutable_offers_data() = Describe(turn);
}

}  // namespace

// Remembers when the player first saw an offer. What they bought stands in the shop's book.
Feature Offers() {
    return {.routes = {{OfferRoutes::Get, Describe}, {OfferRoutes::ConfirmDisplay, Note}},
            .tellAtStart = TellAtStart,
            .remembers = {Memory::Of<SeenOffer>}};
}

}  // namespace Backend::Routes
