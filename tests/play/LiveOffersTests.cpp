/*
 * Plays timed offers, prize wheels, balloon boards and card packs against a served game, with
 * clocks that disagree and requests that go wrong. The fixture begins each test with offers there
 * and home quiet. Results are read from the buttons on screen, the player's coins and tickets, and
 * the number of purchases delivered. Tests about paying once end with ExpectNothingMore, which
 * plays another run to see that nothing comes a second time.
 */
#include <algorithm>

#include "engine/core/Clock.h"
#include "game/offers/LiveopsOffers.h"
#include "game/offers/OfferRecords.h"
#include "game/offers/OfferRule.h"
#include "game/platform/ConfigurationManagerHandler.h"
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
        // The quotes make it a whole name: "buy-1" isn't found in "buy-10".
        return Do("buttons").dump().find('"' + button + '"') != std::string::npos;
    }
    // Not even on the next day that the game is played.
    void ExpectNothingMore() {
        // Home has to be quiet before the counting, or a gain still on its way would look like a
        // second payment.
        GoOnUntil(IsHomeQuiet, "a quiet home", {"press CloseButton"});
        const int coins = Coins(), delivered = PurchasesDelivered();
        Begin();
        GoHome();
        GoOnUntil(
            [] {
                // An order still being settled could pay after the check, so the shop must be
                // ready with none out.
                return IsHomeQuiet() && Shop::Instance().IsReady() && !Shop::Instance().settlings.AnyOut();
            },
            "a quiet home", {"press CloseButton"});
        EXPECT_EQ(Coins(), coins);
        EXPECT_EQ(PurchasesDelivered(), delivered);
        // An order left at the store would be delivered in some later run.
        EXPECT_TRUE(Do("service store pending")["orders"].empty());
    }
};

TEST_F(LiveOffersTest, WhoComesHomeHasOffersAndCanSeeThem) {
    Do("service offers show home");
    EXPECT_TRUE(Has("buy-1"));
    // All of them hold tickets.
    const auto tickets = [] { return Player().tickets.Get() + Player().ticketDelta.Get(); };
    // Counted together with ticketDelta, the tickets go up whichever of the two a gain is put in.
    const int before = tickets();
    // Decides how the next purchase ends, so it must be said before the button is pressed.
    Do("service billing next pay");
    Do("press buy-1");
    // The tickets alone don't show that the purchase is over, so it also waits until none is out.
    GoOnUntil([&] { return tickets() > before && !Shop::Instance().purchases.AnyOut(); }, "the goods");
    GoOnUntil(IsHomeQuiet, "the page alone");
    Do("step 1");
    Do("press close");
    Do("step 0.2");
    EXPECT_FALSE(Has("buy-1"));
    // Once it is there it needs no server.
    Do("service offers show home");
    EXPECT_TRUE(Has("buy-1"));
    Do("service offers hide home");
    // The second hiding finds nothing to hide. Try hands back the error that is expected here.
    EXPECT_TRUE(Try("service offers hide home").contains("error"));
}

TEST_F(LiveOffersTest, TheyComeThoughHomeBeganWhileTheLineWasBroken) {
    // It is back so soon that home stays.
    isSlow = true;
    const auto isConnected = [] { return ServerWrapper::Instance().Status() == ServerStatus::Connected; };
    ServerWrapper::Instance().StartOver();
    // Empties the list, so that offers seen below must have come after the line broke.
    LiveopsOffers::Instance().Take({});
    Do("scene BusinessScene");
    // If the line were back already, the rest would prove nothing.
    ASSERT_FALSE(isConnected());
    Until([] { return !LiveopsOffers::Instance().Current().empty(); }, "offers");
}

TEST_F(LiveOffersTest, WithoutTheGamesShopThePlatformsStoreSellsThem) {
    const std::string product = LiveopsOffers::Instance().Current().front()->products.front().id;
    Do("service billing next pay");
    Do("service offers adapter " + product);
    // Checked without waiting: the delivery is counted by the time the command returns.
    EXPECT_EQ(PurchasesDelivered(), 1);
    ExpectNothingMore();
}

TEST_F(LiveOffersTest, ADeviceWhoseClockIsAheadHasTheSameOffers) {
    // Joins the ids in the order of the list, so a changed order shows as well as a missing offer.
    const auto ids = [] {
        std::string all;
        for (const auto& offer : LiveopsOffers::Instance().Current()) all += offer->id + ' ';
        return all;
    };
    const std::string before = ids();
    // Turns the device alone. If its clock decided, offers that end within eight days would be
    // gone.
    TurnClock(std::chrono::days(8));
    Begin();
    GoHome();
    Until([&] { return !ids().empty(); }, "offers");
    EXPECT_EQ(ids(), before);
}

TEST_F(LiveOffersTest, AnOfferSaysItselfHowLongItGoesOn) {
    using std::chrono::hours;
    hasOffers = true;
    // It is 2040 there, when seconds since 1970 need more than 31 bits.
    clockAhead = std::chrono::days(14 * 365);
    Begin();
    GoHome();
    Until([] { return !LiveopsOffers::Instance().Current().empty(); }, "offers");
    const LiveopsOffers::List current = LiveopsOffers::Instance().Current();
    const auto pack = std::ranges::find_if(current, [](const auto& offer) {
        return offer->rawMetadata.find("starter-pack") != std::string::npos;
    });
    ASSERT_NE(pack, current.end());
    // A copy, so that changing it leaves the offer in the list as it was.
    VUV::Liveops::Offers::Offer offer = **pack;
    const Engine::DateTime now = Engine::Clock::Current().UtcNow();
    // What the service says goes by its own clock.
    const Engine::DateTime there = now + (offer.endDate - LiveopsOffers::EndOf(offer));
    const std::string soon = std::to_string((there + hours(2)).UnixSeconds());
    // Far enough away that a shorter time from the metadata decides. Just the last case, which
    // names none, goes on for these 1000 hours.
    offer.endDate = there + hours(1000);
    const struct {
        const char* rule;
        std::string says;
        hours left;
    } cases[] = {{"starter-pack", R"({"Type": "starter-pack", "Tier": 7})", hours(72)},
                 {"starter-pack", R"({"type": "starter-pack", "tier": 7, "DURATION": 3600})", hours(1)},
                 {"popcorn-sale", R"({"Type": "popcorn-sale", "EndsAt": )" + soon + "}", hours(2)},
                 {"popcorn-sale", R"({"Type": "popcorn-sale"})", hours(1000)}};
    // The keys are read in capitals or not, and DURATION counts seconds: 3600 gives 1 hour. A
    // starter pack without it has 72 hours, and EndsAt is a moment by the service's clock.
    for (const auto& [rule, says, left] : cases) {
        offer.rawMetadata = says;
        LiveopsOffers::Instance().Take({std::make_shared<VUV::Liveops::Offers::Offer>(offer)});
        const std::optional<ShownOffer> shown = OfferRule::Named(rule).GetFirstValidOffer();
        ASSERT_TRUE(shown) << says;
        // Rounding to whole hours takes up the moments that pass between reading now and this
        // check.
        EXPECT_EQ(std::chrono::round<hours>(shown->end - now), left) << says;
    }
    // A starter pack is one of them, wherever it stands among them.
    protos::OffersData bought;
    // What was bought is recorded under one name with a number. A pack with tier 0 and one without
    // a tier must both be held back by it, so the two needn't match.
    bought.add_offers()->set_offer_id("starter-pack_2");
    bought.mutable_offers(0)->set_buy_count(1);
    OfferRecords::Instance().Take(bought);
    for (const char* says : {R"({"Type": "starter-pack", "Tier": 0})", R"({"Type": "starter-pack"})"}) {
        offer.rawMetadata = says;
        LiveopsOffers::Instance().Take({std::make_shared<VUV::Liveops::Offers::Offer>(offer)});
        EXPECT_FALSE(OfferRule::Named("starter-pack").GetFirstValidOffer()) << says;
    }
}

TEST_F(LiveOffersTest, ASaleThatIsConfiguredEndsThreeDaysAfterItWasSeen) {
    using std::chrono::hours;
    const ConfigurationManagerHandler::OffersConfig::Popcorn sale{{"popcorn_small", "popcorn_large"}};
    // Nothing is recorded as seen yet, so the full three days are left.
    EXPECT_EQ(sale.GetTimeLeft(), hours(72));
    protos::OffersData seen;
    protos::PlayerOffer& offer = *seen.add_offers();
    // Just the second of the two offers was seen, and that is enough to start the time: 72 - 73 =
    // -1. The result goes below zero instead of stopping there.
    offer.set_offer_id("popcorn_large");
    *offer.mutable_first_display() = Protocol::ToTimestamp(Engine::Clock::Current().UtcNow() - hours(73));
    OfferRecords::Instance().Take(seen);
    EXPECT_EQ(sale.GetTimeLeft(), hours(-1));
}

TEST_F(LiveOffersTest, AWheelIsTurnedOnceADayAndByWhateverHappens) {
    Do("service wheels list");
    Do("service wheels show prize-wheel");
    Do("step 1");
    // The answer takes a while.
    Do("press SpinButton");
    // The button goes as soon as it is pressed, while the answer is still out, so a second press
    // can't ask for another spin.
    EXPECT_FALSE(Has("SpinButton"));
    Do("step 5");
    EXPECT_FALSE(Has("SpinButton")) << "once a day";
    Until([&] { return Do("get deliveredOrders").dump().find("wheel-prize-wheel") != std::string::npos; },
          "the prize");
    Until([&] { return Has("CollectButton"); }, "what was won");
    Do("press CollectButton");
    Do("step 1");
    Do("press CloseButton");
    Do("step 1");
    // The wheel that costs something follows.
    Do("press CloseButton");
    Do("step 1");
    EXPECT_FALSE(Has("SpinButton"));

    // Running out of tickets makes the server push a message. Once it is at hand, "next" shows its
    // wheel, which can be turned although today's free spin is gone.
    Do("service queue send OutOfTickets");
    Until([&] { return Do("service queue list").dump().find("helping-hand") != std::string::npos; },
          "the push");
    Do("service queue next");
    Do("step 1");
    EXPECT_TRUE(Has("SpinButton"));
    Do("press CloseButton");
    Do("step 1");

    // Who leaves with a wheel open isn't shown the next one on the way.
    Do("service wheels show prize-wheel");
    Do("scene BusinessScene");
    GoOnUntil(IsHomeQuiet, "a quiet home");
}

TEST_F(LiveOffersTest, ASpinPaysOnceWhateverGoesWrongOnTheLine) {
    // The faults are set for one exact path, so the player's id has to be part of it.
    const std::string spin =
        "/api/v1/games/165/player/" + Do("account")["id"].get<std::string>() + "/wheels/prize-wheel/spin";
    Do("service wheels list");
    Do("service wheels show prize-wheel");
    Do("step 1");
    for (const char* fault : {"refuse ", "fail ", "lose ", "cut "}) {
        Do("server " + (fault + spin));
        // The spin may end in an error here, which Try allows.
        Try("service wheels spin");
    }
    // The ticket is still good, unless an answer came after all.
    Try("service wheels spin");
    // Up to five requests were made, four with a fault and one without, and together they may
    // bring one prize.
    Until([] { return PurchasesDelivered() == 1; }, "the free prize");
    Do("service wheels close");
    Do("step 1");

    // The next one comes along with a purchase.
    Do("service billing next pay");
    Do("press BuyButton");
    // The purchase is itself one delivery, the second, and brings the spin with it.
    GoOnUntil([&] { return PurchasesDelivered() == 2 && Has("SpinButton"); }, "the goods");
    Do("step 1");
    Do("server refuse " + spin);
    Try("service wheels spin");
    // A refused spin pays nothing, and the one that was bought stays good for the press below.
    EXPECT_EQ(PurchasesDelivered(), 2);
    // The answer finds the wheel closed.
    Do("press SpinButton");
    Do("service wheels close");
    Until([] { return PurchasesDelivered() == 3; }, "the prize that was paid for");
    ExpectNothingMore();
}

TEST_F(LiveOffersTest, BalloonsAndCardsPayOnceWhateverGoesWrongOnTheLine) {
    const std::string me = Do("account")["id"];
    // Kept from before the first balloon, since the first board's jackpot is looked up in it after
    // the next board has opened.
    const Engine::Json blast = Do("service blasts list")["result"][0];
    const std::string id = std::to_string(blast["id"].get<int>());
    const int before = Coins();
    Engine::Json found = Engine::Json::array();
    // The jackpot opens the next board, and the first is over. A request that is sent again because its
    // answer was lost pops a balloon there.
    const auto goesOnAfter = [&](int place) {
        Try("service blasts pop " + id + ' ' + std::to_string(place));
        const Engine::Json now = Do("service blasts show " + id);
        const bool isFirst = now["board_number"] == 1;
        if (isFirst) {
            // Replaced, not added to, as the board lists what has been flipped on it up to now.
            found = now["symbols_flipped"];
            return true;
        }
        // On the next board the list starts anew. What was found on the first is kept, and the
        // jackpot and the balloons popped here are added.
        found.push_back({{"reward", blast["boards"][0]["jackpot"]}});
        for (const Engine::Json& symbol : now["symbols_flipped"]) found.push_back(symbol);
        return false;
    };
    int place = 0;
    for (const char* fault : {"refuse ", "fail ", "lose ", "cut "}) {
        Do("server " + (fault + ("/api/v1/games/165/player/" + me + "/blast/" + id + "/flip")));
        // Each place is popped twice, first with the fault and then without. Whichever request got
        // through, its prize may count once. If either one ends the board, the place would mean
        // another balloon, so the loop stops.
        if (!goesOnAfter(place) || !goesOnAfter(place)) break;
        ++place;
    }
    int coins = 0, prizes = 0;
    for (const Engine::Json& symbol : found) {
        // A balloon can be empty. With 50 coins, an empty one and a jackpot found, two deliveries
        // are expected.
        if (!symbol.contains("reward") || symbol["reward"].is_null()) continue;
        ++prizes;
        if (symbol["reward"]["id"] == "AWARD_COINS") coins += symbol["reward"]["quantity"].get<int>();
    }
    Until([&] { return PurchasesDelivered() == prizes; }, "what the balloons hid");
    EXPECT_EQ(Coins() - before, coins);

    // Cards are in the album even if nobody heard of them.
    Do("server cut /api/v1/games/165/players/" + me + "/packs/3/open");
    // The answer is cut off, so the command may fail although the server has opened the pack.
    Try("service albums open 3");
    const auto hasCards = [&] {
        const Engine::Json albums = Do("service albums list")["result"];
        return std::ranges::any_of(albums,
                                   [](const Engine::Json& album) { return album["progress"]["stuck"] > 0; });
    };
    Until(hasCards, "the cards");
    ExpectNothingMore();
}

}  // namespace
}  // namespace Game
