/*
 * Checks what the shop lets players buy, what a payment turns into and what the books keep of it.
 * A purchase runs from an intention to a payment told by webhook, then a pending order, then a
 * claim, and each step is a request that the fixture sends through Reception to the "store"
 * service. The orders lie in a database that outlives a Reception, so a test can begin again with
 * other content and still find them. Sales and seasons go by a clock moved by hand. The two
 * catalogue tests need no server and load tables directly.
 */
#include <gmock/gmock.h>

#include "backend/Reception.h"
#include "backend/live/LiveWorld.h"
#include "backend/store/OrderBook.h"
#include "engine/core/Clock.h"
#include "engine/core/Crypto.h"
#include "engine/core/DateText.h"
#include "engine/storage/Content.h"
#include "tests/support/AskBackend.h"
#include "tests/support/SwiftDatabase.h"
#include "tests/support/TestFolder.h"

namespace Backend {
namespace {

using Engine::Json;
using std::string;
using testing::ElementsAre;

// Two players on a Friday afternoon.
class StoreTest : public testing::Test {
protected:
    StoreTest() {
        clock.SetUtcNow(*Engine::ParseDate("2027-01-01T13:00:00Z"));
        database.Run(
            "CREATE TABLE players (tenant TEXT, id TEXT, matchLevel INTEGER, park INTEGER, PRIMARY KEY "
            "(tenant, id))");
        Begin({});
        ann = SignIn("ann");
        ben = SignIn("ben");
    }

    // What this folder has comes before what ships with the game.
    void Begin(const std::filesystem::path& changes) {
        // Calling this again replaces the Reception but keeps the database, so accounts,
        // intentions and orders stay while the content changes. The proof is the password that the
        // authorization below has to carry.
        reception.emplace(database,
                          Settings{.content = {changes, LOOPRIDE_SOURCE "/content"}, .proof = "secret"});
    }
    // Makes the account through the real authentication service and keeps the token it answers
    // with, so a Caller here is one that Reception has issued itself.
    Caller SignIn(const string& id) {
        const Json account{{"tenantId", "t"}, {"id", id}, {"accountData", {{"fiu", id}}}};
        Request request = Request::To("POST", "/accounts");
        request.body = account.dump();
        const Answer made = Backend::Ask(*reception, "authentication", std::move(request));
        return {"t", id, Engine::ParseJson(made.body)["account"]["securityToken"]};
    }

    // Takes method and path in one text and parts them at the first blank: "GET
    // /v1/orders/pending" becomes "GET" and "/v1/orders/pending". A null body is left out
    // altogether. The clock moves on by a second before the request, so two requests in a row
    // don't share a time.
    Answer Ask(const Caller& who, const string& what, const Json& body = Json()) {
        const std::size_t blank = what.find(' ');
        Request request = Request::To(what.substr(0, blank), what.substr(blank + 1));
        if (!body.is_null()) request.body = body.dump();
        request.headers["authorization"] = authorization;
        clock.Sleep(std::chrono::seconds(1));
        return Backend::Ask(*reception, "store", std::move(request), who);
    }
    // The product and the sku the player was shown go in separately, so that a test can make them
    // disagree. An offer has a path of its own because some products are sold there and not in the
    // shop.
    int Intend(const Caller& who, const string& product, const string& sku, bool isOffer = false) {
        return Ask(who, isOffer ? "POST /v1/offers/purchase-intentions" : "POST /v1/purchase-intentions",
                   {{"purchaseIntention", {{"productId", product}, {"sku", sku}}}})
            .status;
    }
    int Intend(const string& product, bool isOffer = false) { return Intend(ann, product, product, isOffer); }
    // As a phone's own store would tell it.
    int Pay(const Caller& who, const string& sku, const string& number,
            const Json& payload = Json::object()) {
        // The number is the transaction's id, by which an order is later told apart and claimed.
        // The payload comes from the game and may name a product, which matters when several share
        // a sku.
        return Ask(who, "POST /v1/webhooks/purchases",
                   {{"purchaseRequest",
                     {{"customGamePayload", payload}, {"purchase", {{"id", number}, {"latestSku", sku}}}}}})
            .status;
    }
    // Gives each order as its number and product, such as "1 tickets_2", in the order of the
    // answer, so that ElementsAre checks the sequence too.
    std::vector<string> Pending(const Caller& who) {
        std::vector<string> orders;
        const Json answer = Engine::ParseJson(Ask(who, "GET /v1/orders/pending").body);
        for (const Json& order : answer["orders"])
            orders.push_back(order["iapOrder"]["transactionId"].get<string>() + ' ' +
                             order["productId"].get<string>());
        return orders;
    }
    int Claim(const Caller& who, const string& number) {
        // The product sent here is "x" whatever was bought, so these claims have to succeed or
        // fail by the number and the player.
        return Ask(who, "PUT /v1/orders/iap/claim", {{"transactionId", number}, {"productId", "x"}}).status;
    }

    // Members go in reverse order, so the Reception is gone before the database and the clock that
    // it works with. Keep it declared after them.
    Engine::Clock clock{Engine::Clock::Source::Hand};
    SwiftDatabase database;
    std::optional<Reception> reception;
    string authorization = "Basic " + Engine::ToBase64("billing:secret");
    Caller ann, ben;
};

TEST_F(StoreTest, AnOrderIsThereOnceAndItsPlayersAlone) {
    // The payload claims another price and another product, but grand_opening doesn't go by the
    // sku tickets_2. The order has to follow what was paid for, which is why it is listed as
    // tickets_2 below.
    EXPECT_EQ(
        Pay(ann, "tickets_2", "1", {{"price", "0.01"}, {"__vuderaz_platform_productid", "grand_opening"}}),
        200);
    // The same number told twice is answered well both times and still makes one order, since a
    // webhook may be repeated.
    EXPECT_EQ(Pay(ann, "tickets_2", "1"), 200);
    EXPECT_EQ(Pay(ann, "coins_1", "2"), 200);
    EXPECT_THAT(Pending(ann), ElementsAre("1 tickets_2", "2 coins_1"));
    EXPECT_THAT(Pending(ben), ElementsAre());
    EXPECT_EQ(Claim(ben, "1"), 404);
    EXPECT_EQ(Claim(ann, "1"), 200);
    EXPECT_EQ(Claim(ann, "1"), 200) << "the answer may have been lost";
    EXPECT_THAT(Pending(ann), ElementsAre("2 coins_1"));
}

TEST_F(StoreTest, NoNumberOpensAnothersOrder) {
    Pay(ann, "tickets_2", "1");
    // Texts that a pattern, a path or a piece of SQL could read as more than a plain number. Ann
    // gets 404 as well, though order 1 is hers, so none of them may stand for it.
    for (const char* number : {"", "%", "*", "../1", "1' --", "' OR 1=1 --"}) {
        EXPECT_EQ(Claim(ben, number), 404) << number;
        EXPECT_EQ(Claim(ann, number), 404) << number;
    }
    EXPECT_THAT(Pending(ann), ElementsAre("1 tickets_2"));
}

TEST_F(StoreTest, OnlyWhoKnowsThePasswordTellsOfPayments) {
    EXPECT_EQ(Pay(ann, "no_such_thing", "1"), 404);
    EXPECT_EQ(Pay(ann, "tickets_2", ""), 404);
    // The sku and number are good here, so the 401 can come from the header alone. The last header
    // stays set for Pending too, whose player is told by the Caller.
    for (const char* wrong : {"", "Basic ", "Basic YmlsbGluZzo=", "Bearer secret"}) {
        authorization = wrong;
        EXPECT_EQ(Pay(ann, "tickets_2", "1"), 401) << wrong;
    }
    EXPECT_THAT(Pending(ann), ElementsAre());
}

TEST_F(StoreTest, NothingIsSoldUnderAnotherPriceOrAfterItsTime) {
    // 400 means that the product exists but goes by another sku, 404 that it isn't sold in this
    // place, and 409 further down that it is sold but not to this player at this time.
    EXPECT_EQ(Intend(ann, "grand_opening", "tickets_1"), 400);
    EXPECT_EQ(Intend(ann, "head_start", ""), 400);
    EXPECT_EQ(Intend("nothing"), 404);
    EXPECT_EQ(Intend("grand_opening"), 200);
    EXPECT_EQ(Intend("weekend_bundle"), 404) << "only its offer sells it";
    EXPECT_EQ(Intend("weekend_bundle", true), 200);
    EXPECT_EQ(Intend("grand_opening", true), 200) << "the shop and an offer sell it";
    EXPECT_EQ(Intend("tickets_1", true), 404);

    // The popcorn sale goes on until Monday at noon, and a tap that took its time counts.
    EXPECT_EQ(Intend("popcorn_small", true), 200);
    // Half an hour after the sale's end an intention still passes, and at 13:30, an hour and a
    // half after it, it no longer does. The allowance has to lie between the two.
    clock.SetUtcNow(*Engine::ParseDate("2027-01-04T12:30:00Z"));
    EXPECT_EQ(Intend("popcorn_small", true), 200);
    EXPECT_EQ(Pay(ann, "popcorn_small", "1"), 200);
    // Small and large bags share one limit. It is counted for each player, so Ben may still buy
    // when Ann may not.
    EXPECT_EQ(Intend("popcorn_large", true), 409) << "one bag a weekend";
    EXPECT_EQ(Intend(ben, "popcorn_large", "popcorn_large", true), 200);
    clock.SetUtcNow(*Engine::ParseDate("2027-01-04T13:30:00Z"));
    EXPECT_EQ(Intend(ben, "popcorn_large", "popcorn_large", true), 409);
    // By Friday noon the next sale is on, and Ann's bag from the last one no longer counts against
    // her.
    clock.SetUtcNow(*Engine::ParseDate("2027-01-08T12:00:00Z"));
    EXPECT_EQ(Intend("popcorn_large", true), 200);
}

TEST_F(StoreTest, WhatIsBoughtOnceIsGone) {
    // Reads the supply as Ann sees it. -1 means the product isn't listed at all, which keeps that
    // apart from a listed one with 0 left.
    const auto supply = [&](const char* id) {
        const Json content = Engine::ParseJson(Ask(ann, "GET /v1/store-content").body)["storeContent"];
        for (const Json& product : content["products"])
            if (product["id"] == id) return product["supply"].get<int>();
        return -1;
    };
    EXPECT_EQ(supply("starter_pack_2"), 1);
    EXPECT_EQ(Intend("starter_pack_1", true), 200);
    // The order is never claimed in this test: the payment alone uses up the supply, and that of
    // the other starter pack with it.
    EXPECT_EQ(Pay(ann, "starter_pack_2", "1"), 200);
    EXPECT_EQ(supply("starter_pack_2"), 0);
    EXPECT_EQ(supply("starter_pack_1"), 0);
    EXPECT_EQ(Intend("starter_pack_1", true), 409) << "of the starter packs one is sold";

    EXPECT_EQ(Intend("season_pass"), 200);
    EXPECT_EQ(Pay(ann, "season_pass", "2"), 200);
    EXPECT_EQ(Intend("season_pass"), 409);
    // 28 days lead into another season, so the pass paid for above belongs to the one before.
    clock.Sleep(std::chrono::days(28));
    EXPECT_EQ(Intend("season_pass"), 200) << "the next season has a pass of its own";
}

// A payment may take days.
TEST_F(StoreTest, WhatIsNoLongerSoldArrivesAllTheSame) {
    const std::vector<string> packs{"coins_1", "coins_2"};
    for (const string& pack : packs) ASSERT_EQ(Intend(pack), 200);
    // One is gone, and the other has another price.
    const TestFolder changes;
    // Starts from the shipped catalogue and changes two products, so everything else stays valid.
    // The new price has to be a sku the table already lists, or loading would fail, as the
    // catalogue's own test shows.
    Json catalogue = Live::Content::In({LOOPRIDE_SOURCE "/content"}).store;
    Json& products = catalogue["storeContent"]["products"];
    const auto find = [&](const string& pack) {
        return std::ranges::find_if(products, [&](const Json& product) { return product["id"] == pack; });
    };
    // Erasing moves the products behind it, so coins_2 is looked up afresh afterwards and not
    // through an earlier iterator.
    products.erase(find("coins_1"));
    (*find("coins_2"))["price"]["sku"] = "coins_3";
    changes.Write("tables/catalogue.json", catalogue.dump());
    Begin(changes.path);
    // Shows that the new catalogue is in force before the old skus are paid.
    EXPECT_EQ(Intend(ann, "coins_2", "coins_3"), 200);
    for (const string& pack : packs)
        EXPECT_EQ(Pay(ben, pack, pack, {{"__vuderaz_platform_productid", pack}}), 200);
    // Ann asked for the packs and Ben pays for them, so the goods can't hang on who had the
    // intention. They have to come with the order, since the new catalogue no longer has them
    // under these skus.
    const Json answer = Engine::ParseJson(Ask(ben, "GET /v1/orders/pending").body);
    ASSERT_EQ(answer["orders"].size(), packs.size());
    for (const Json& order : answer["orders"])
        EXPECT_GT(order["content"]["currencies"]["AWARD_COINS"].get<int>(), 0);
}

TEST_F(StoreTest, APurchaseForTicketsIsNotedAndOwesNothing) {
    const auto buy = [&](const string& product) {
        return Ask(ann, "POST /v1/products/buy", {{"productId", product}, {"customMetadata", Json::object()}})
            .status;
    };
    EXPECT_EQ(buy("head_start"), 200);
    EXPECT_EQ(buy("tickets_4"), 400) << "it costs money";
    EXPECT_EQ(buy("nothing"), 404);
    EXPECT_THAT(Pending(ann), ElementsAre());
    // Read straight from the books: the purchase must be noted there although it isn't among the
    // pending orders.
    EXPECT_TRUE(OrderBook(database).HasBought({"t", "ann"}, "head_start"));
}

TEST(CatalogueTest, WhatWasPaidIsFoundByItsSku) {
    const auto product = [](const char* id, const char* sku) {
        return Json{{"id", id},
                    {"type", "Product"},
                    {"price", {{"sku", sku}}},
                    {"initialSupply", 0},
                    {"sectionIds", Json::array()},
                    {"content", {{"currencies", Json::object()}, {"items", Json::array()}}},
                    {"metadata", Json::object()}};
    };
    const Json products = {product("coin_heap", "com.park.coins"), product("coin_gift", "com.park.coins"),
                           product("for_tickets", "")};
    // The third pair of braces makes this a list with one object in it. With two it would be the
    // object itself.
    const Json prices = {{{"sku", "com.park.coins"}}};
    const Json document{{"storeContent", {{"products", products}, {"productSkus", prices}}}};
    const Catalogue catalogue(document);
    // Two products share a sku. Without a name the first one listed is meant, and with a name the
    // one named, provided it has the paid sku: for_tickets doesn't, so coin_heap is found. A
    // product's id isn't accepted as a sku. A null in paid means that nothing may be found.
    const struct {
        const char *sku, *named, *paid;
    } cases[] = {{"com.park.coins", "", "coin_heap"},
                 {"com.park.coins", "coin_gift", "coin_gift"},
                 {"com.park.coins", "for_tickets", "coin_heap"},
                 {"coin_heap", "coin_heap", nullptr},
                 {"", "for_tickets", nullptr}};
    for (const auto& [sku, named, paid] : cases) {
        const CatalogueProduct* const found = catalogue.FindPaid(sku, named);
        EXPECT_EQ(found ? found->id : "", paid ? paid : "") << sku << ", " << named;
    }
}

TEST(CatalogueTest, WhatCouldntBeSoldOrWonIsToldWithItsFile) {
    // Loads everything with one table replaced and gives the first fault told, or "none". The
    // folder comes before the shipped content, so the other tables are the real ones. Nothing uses
    // files by name: Live::Content takes no argument and reads what is in force while files lives.
    const auto faultOf = [](const string& table, const string& text) -> string {
        const TestFolder folder;
        folder.Write("tables/" + table + ".json", text);
        const Engine::Content files({folder.path, LOOPRIDE_SOURCE "/content"});
        try {
            const Live::Content content;
        } catch (const Engine::DataError& error) {
            return error.what();
        }
        return "none";
    };
    const string product = "/storeContent/products/0";
    const struct {
        string table, place, wrong, fault;
    } cases[] = {
        {"catalogue", product + "/price/sku", "owt", ".big_day_out: \"productSkus\" has no \"owt\""},
        {"catalogue", product + "/sectionIds/0", "bundel", ".big_day_out: \"sections\" has no \"bundel\""},
        {"catalogue", product + "/content/items/0/itemInfoId", "DARTZ",
         ".big_day_out: there is no award \"DARTZ\""},
        {"offers", "/0/products/0", "gone", "[0]: the shop has no \"gone\""},
        {"wheels", "/0/free/0/0", "AWARD_TICKTS", "[0].free[0]: there is no award \"AWARD_TICKTS\""}};
    // ReadContent below needs content in force as well. faultOf puts its own in front for as long
    // as it runs, and then this one has to be there again.
    const Engine::Content sound({LOOPRIDE_SOURCE "/content"});
    for (const auto& [table, place, wrong, fault] : cases) {
        // The untouched table must load first, so that the fault can come from the one value
        // changed. The places have to exist in the shipped tables, because a JSON pointer that
        // leads nowhere adds a value and replaces none.
        Json json = Rules::ReadContent("tables/" + table);
        EXPECT_EQ(faultOf(table, json.dump()), "none");
        json[Json::json_pointer(place)] = wrong;
        EXPECT_EQ(faultOf(table, json.dump()), "tables/" + table + fault);
    }
    EXPECT_EQ(faultOf("offers", "[\n{ \"id\": \"box\" \"page\": \"box\" }]"),
              "tables/offers.line 2: this is no JSON");
    // It would always be on, for everybody.
    EXPECT_EQ(faultOf("offers", R"([{ "id": "box", "weakly": { "weekday": 5, "hours": 48 } }])"),
              "tables/offers[0].weakly: nothing of this name exists");
    // Its spins would be paid for and never come.
    Json shop = Rules::ReadContent("tables/catalogue");
    // Only the id changes and the product's price stays, so the wheel's sku is looked up among the
    // ids. The fault is told for the wheels, though the catalogue is the table that was changed.
    for (Json& sold : shop["storeContent"]["products"]) {
        if (sold["id"] == "tickets_1") sold["id"] = "few_tickets";
    }
    EXPECT_EQ(faultOf("catalogue", shop.dump()), "tables/wheels[0].sku: the shop has no \"tickets_1\"");
}

// The goods are the player's by then, whatever the books say.
TEST_F(StoreTest, NobodyBuysTooMuchForTickets) {
    // The paid order and the album prize are written before the 250 purchases, so books that
    // simply let their oldest entries go would lose them. All purchases are answered with 200, but
    // at most 200 may stay noted.
    ASSERT_EQ(Pay(ann, "tickets_1", "paid"), 200);
    ASSERT_EQ(Claim(ann, "paid"), 200);
    OrderBook(database).Note({"t", "ann"}, {.id = "album-1", .isClaimed = true});
    for (int i = 0; i < 250; ++i)
        ASSERT_EQ(Ask(ann, "POST /v1/products/buy", {{"productId", "head_start"}}).status, 200);
    EXPECT_LE(OrderBook(database).CountOf({"t", "ann"}, "head_start"), 200);
    EXPECT_TRUE(OrderBook(database).HasBought({"t", "ann"}, "tickets_1"));
    EXPECT_TRUE(OrderBook(database).Find({"t", "ann"}, "album-1")) << "the prize would be owed once more";
}

TEST_F(StoreTest, SubscriptionsBeginEndAndComeBack) {
    const auto active = [&] {
        return Engine::ParseJson(Ask(ann, "GET /v1/store-content").body)["storeContent"]["subscriptionSkus"]
            .size();
    };
    // The subscription is begun with a sku alone and ended by a number of the same text, so the
    // sku serves as its number here. Before it has begun, ending it is a 404.
    const Json number{{"transactionId", "club"}};
    EXPECT_EQ(Ask(ann, "PUT /v1/subscriptions/end", number).status, 404);
    EXPECT_EQ(Ask(ann, "POST /v1/subscriptions", {{"sku", "club"}}).status, 200);
    EXPECT_EQ(active(), 1u);
    EXPECT_EQ(Ask(ann, "PUT /v1/subscriptions/end", number).status, 200);
    EXPECT_EQ(active(), 0u);
    EXPECT_EQ(Ask(ann, "PUT /v1/subscriptions/restore", number).status, 200);
    EXPECT_EQ(active(), 1u);
}

}  // namespace
}  // namespace Backend
