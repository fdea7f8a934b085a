#include "engine/core/Clock.h"
#include "game/offers/LiveopsOffers.h"
#include "game/offers/OfferRecords.h"
#include "game/startup/ConfigurationManagerHandler.h"
#include "game/store/Shop.h"
#include "protocol/Timestamps.h"
#include "protocol/offers.pb.h"
#include "tests/play/ServedPlay.h"

namespace Game {
namespace {

class LiveOffersTest : public ServedPlay {
protected:
    LiveOffersTest() {
        Begin(PlayLongAgo);
        GoHome();
        Until([] { return !LiveopsOffers::Instance().Current().empty(); }, "offers");
        // Some come by themselves.
        GoOnUntil(IsHomeQuiet, "a quiet home", {"press CloseButton"});
    }
    bool Has(const std::string& button) {
        return Do("buttons").dump().find('"' + button + '"') != std::string::npos;
    }
};

TEST_F(LiveOffersTest, WhoComesHomeHasOffersAndCanSeeThem) {
    Do("service offers show home");
    EXPECT_TRUE(Has("buy-1"));
    // All of them hold tickets.
    const auto tickets = [] { return Player().tickets.Get() + Player().ticketDelta.Get(); };
    const int before = tickets();
    Do("service billing next pay");
    Do("press buy-1");
    GoOnUntil([&] { return tickets() > before && !Shop::Instance().purchases.AnyOut(); }, "the goods");
    GoOnUntil(IsHomeQuiet, "the page alone");
    Do("step 1");
    Do("press close");
    Do("step 0.2");
    EXPECT_FALSE(Has("buy-1"));
    // Once it is there it needs no server.
    Do("service offers show home");
    EXPECT_TRUE(Has("buy-1"));
}

TEST_F(LiveOffersTest, WithoutTheGamesShopThePlatformsStoreSellsThem) {
    const std::string product = LiveopsOffers::Instance().Current().front()->products.front().id;
    Do("service billing next pay");
    Do("service offers adapter " + product);
    EXPECT_EQ(PurchasesDelivered(), 1);
    EXPECT_TRUE(Do("service store pending")["orders"].empty());
}

TEST_F(LiveOffersTest, ASaleThatIsConfiguredEndsThreeDaysAfterItWasSeen) {
    using std::chrono::hours;
    const ConfigurationManagerHandler::OffersConfig::Popcorn sale{{"popcorn_small", "popcorn_large"}};
    EXPECT_EQ(sale.GetTimeLeft(), hours(72));
    protos::OffersData seen;
    protos::PlayerOffer& offer = *seen.add_offers();
    offer.set_offer_id("popcorn_large");
    *offer.mutable_first_display() = Protocol::ToTimestamp(Engine::Clock::Current().UtcNow() - hours(73));
    OfferRecords::Instance().Take(seen);
    EXPECT_EQ(sale.GetTimeLeft(), hours(-1));
}

TEST_F(LiveOffersTest, AWheelIsTurnedOnceADayAndByWhateverHappens) {
    Do("service wheels list");
    Do("service wheels show prize-wheel");
    Do("step 1");
    Do("press SpinButton");
    Until([&] { return !Has("SpinButton"); }, "the wheel to turn");
    Do("step 5");
    EXPECT_FALSE(Has("SpinButton")) << "once a day";
    Until([&] { return Do("get deliveredOrders").dump().find("wheel-prize-wheel") != std::string::npos; },
          "the prize");
    Do("press CloseButton");
    Do("step 1");
    // The wheel that costs something follows.
    Do("press CloseButton");
    Do("step 1");
    EXPECT_FALSE(Has("SpinButton"));

    Do("service queue send OutOfTickets");
    Until([&] { return Do("service queue list").dump().find("helping-hand") != std::string::npos; },
          "the push");
    Do("service queue next");
    Do("step 1");
    EXPECT_TRUE(Has("SpinButton"));
}

}  // namespace
}  // namespace Game
