#include <gmock/gmock.h>

#include <array>
#include <map>
#include <regex>
#include <set>

#include "backend/Reception.h"
#include "backend/live/LiveWorld.h"
#include "engine/core/Clock.h"
#include "engine/core/Crypto.h"
#include "engine/core/DateText.h"
#include "engine/storage/Files.h"
#include "tests/support/AskBackend.h"
#include "tests/support/SwiftDatabase.h"
#include "tests/support/TestFolder.h"

namespace Backend {
namespace {

using Engine::Json;
using std::string;
using testing::ElementsAre;

// A player on a Friday afternoon.
class LiveTest : public testing::Test {
protected:
    LiveTest() {
        clock.SetUtcNow(*Engine::ParseDate("2027-01-01T13:00:00Z"));
        database.Run(
            "CREATE TABLE players (tenant TEXT, id TEXT, matchLevel INTEGER, park INTEGER, PRIMARY KEY "
            "(tenant, id))");
        database.Run(
            "CREATE TABLE leagues (tenant TEXT, player TEXT, number INTEGER, division INTEGER, PRIMARY KEY "
            "(tenant, player))");
        const Json account{{"tenantId", "t"}, {"id", "ann"}, {"accountData", {{"fiu", "device"}}}};
        const Answer made = Ask("authentication", "POST /accounts", account);
        caller = {"t", "ann", Engine::ParseJson(made.body)["account"]["securityToken"]};
        database.Run("INSERT INTO players VALUES ('t', 'ann', 10, 0)");
    }

    Answer Ask(const string& service, const string& what, const Json& body = Json()) {
        const std::size_t blank = what.find(' ');
        Request request = Request::To(what.substr(0, blank), what.substr(blank + 1));
        if (!body.is_null()) request.body = body.dump();
        request.headers["authorization"] = "token";
        request.headers["range"] = range;
        clock.Sleep(std::chrono::seconds(1));
        return Backend::Ask(reception, service, std::move(request), caller);
    }
    Json Live(const string& what, const Json& body = Json()) {
        const Answer answer = Ask("live", what, body);
        EXPECT_EQ(answer.status, 200) << what << answer.body;
        return Engine::ParseJson(answer.body);
    }
    // Of these here; there may be newer ones.
    static std::vector<string> Known(const Json& offers) {
        constexpr std::array known{"starter-box", "starter-pack", "popcorn-sale", "weekend-bundle",
                                   "family-day"};
        std::vector<string> ids;
        for (const Json& offer : offers) {
            const string id = offer["id"];
            if (std::ranges::any_of(known, [&](const char* one) { return id.starts_with(one); }))
                ids.push_back(id);
        }
        return ids;
    }
    std::vector<string> Offers() { return Known(Live("GET /api/v1/games/165/offers?language=de")["offers"]); }
    // What comes with this week's bundle.
    Json Bundle(const string& language = "de") {
        const Json offers = Live("GET /api/v1/games/165/offers?language=" + language)["offers"];
        const auto is = [](const Json& offer) { return offer["id"] == "weekend-bundle-2027-01-01"; };
        return (*std::ranges::find_if(offers, is))["deliveries"][0];
    }
    void Reach(int level) { database.Run("UPDATE players SET matchLevel = ?", {level}); }
    void Pay(const string& product, const string& number) {
        database.Run("INSERT INTO orders VALUES ('t', 'ann', ?, ?, '', 1, '{}', ?, 0)",
                     {number, product, clock.UtcNow().UnixSeconds()});
    }
    std::vector<string> Prizes() {
        std::vector<string> numbers;
        for (const Row& row : database.Run("SELECT id FROM orders WHERE NOT isForMoney ORDER BY id")) {
            numbers.push_back(row[0]);
        }
        return numbers;
    }

    Engine::Clock clock{Engine::Clock::Source::Hand};
    SwiftDatabase database;
    Reception reception{database,
                        {.content = {LOOPRIDE_SOURCE "/content"},
                         .pages = LOOPRIDE_SOURCE "/content/offers",
                         .lotsKey = "secret",
                         .isForDevelopers = true}};
    Caller caller;
    string range;
};

TEST_F(LiveTest, EverybodyHasTheOffersThatAreForThem) {
    EXPECT_THAT(Offers(), ElementsAre("starter-box", "weekend-bundle-2027-01-01"));
    Reach(4);
    EXPECT_THAT(Offers(), ElementsAre());
    Reach(25);
    EXPECT_THAT(Offers(), ElementsAre("starter-pack-1", "starter-pack-2", "starter-pack-3",
                                      "popcorn-sale-2027-01-01", "weekend-bundle-2027-01-01"));
    Pay("starter_pack_2", "1");
    Pay("popcorn_small", "2");
    EXPECT_THAT(Offers(), ElementsAre("weekend-bundle-2027-01-01"));
    Reach(10);
    EXPECT_THAT(Offers(), ElementsAre("weekend-bundle-2027-01-01")) << "the box is for who never paid";
    clock.SetUtcNow(*Engine::ParseDate("2027-01-03T12:00:00Z"));
    EXPECT_THAT(Offers(), ElementsAre("family-day-2027-01-03"));
}

TEST_F(LiveTest, AFaultInOneOffersFilesCostsThatOfferAloneAndIsToldOnce) {
    const TestFolder pages;
    pages.Write("weekend-bundle/texts.json", "{\n  \"title\": { \"en\": \"Weekend\" \"de\": \"Ende\" }\n}");
    Reception withFault(database, {.content = {LOOPRIDE_SOURCE "/content"}, .pages = pages.path});
    const auto offers = [&] {
        Request request = Request::To("GET", "/api/v1/games/165/offers");
        request.headers["authorization"] = "token";
        const Answer answer = Backend::Ask(withFault, "live", std::move(request), caller);
        EXPECT_EQ(answer.status, 200) << answer.body;
        return Known(Engine::ParseJson(answer.body)["offers"]);
    };
    testing::internal::CaptureStderr();
    EXPECT_THAT(offers(), ElementsAre("starter-box"));
    // Others ask in between, for whom it isn't.
    Reach(4);
    offers();
    Reach(10);
    offers();
    const string told = testing::internal::GetCapturedStderr();
    const string fault = "weekend-bundle is left out: texts.json";
    EXPECT_NE(told.find(fault), string::npos) << told;
    EXPECT_EQ(told.find(fault), told.rfind(fault)) << told;
}

// The table without one of its members, or with an entry that says nothing. Of a list's entries only the
// first of their kind are tried.
std::vector<Json> Lacking(const Json& table) {
    std::map<string, Json::json_pointer> places;
    const Json leaves = table.flatten();
    for (const auto& leaf : leaves.items()) {
        for (Json::json_pointer place(leaf.key()); !place.empty(); place.pop_back())
            places.try_emplace(std::regex_replace(place.to_string(), std::regex("[0-9]+"), "*"), place);
    }
    std::vector<Json> lacking;
    for (const auto& [kind, place] : places) {
        Json& json = lacking.emplace_back(table);
        if (Json& around = json[place.parent_pointer()]; around.is_object())
            around.erase(place.back());
        else
            json[place] = Json::object();
    }
    return lacking;
}

TEST_F(LiveTest, WhatATableLacksIsToldAtTheStartOrNobodyMissesIt) {
    const string content = LOOPRIDE_SOURCE "/content";
    Pay("tickets_1", "1");
    int told = 0, unmissed = 0;
    for (const string table : {"catalogue", "offers", "wheels", "albums", "blasts"}) {
        const string file = "tables/" + table;
        const string whole = Engine::ReadWholeFile(content + '/' + file + ".json").value();
        for (const Json& lacking : Lacking(Engine::ParseJson(whole))) {
            const TestFolder folder;
            folder.Write(file + ".json", lacking.dump());
            const Settings settings{.content = {folder.path, content}, .pages = content + "/offers"};
            try {
                Live::Content::In(settings.content);
            } catch (const Engine::DataError& fault) {
                EXPECT_TRUE(string(fault.what()).starts_with("tables/")) << fault.what();
                ++told;
                continue;
            }
            ++unmissed;
            Reception open(database, settings);
            for (const auto& [service, target] :
                 {std::pair("live", "/api/v1/games/165/offers"),
                  std::pair("live", "/api/v1/games/165/player/ann/wheels"),
                  std::pair("live", "/api/v1/games/165/players/ann/albums"),
                  std::pair("live", "/api/v1/games/165/players/ann/blasts"),
                  std::pair("store", "/v1/store-content"), std::pair("store", "/v1/orders/pending")}) {
                Request request = Request::To("GET", target);
                request.headers["authorization"] = "token";
                clock.Sleep(std::chrono::seconds(1));
                const Answer answer = Backend::Ask(open, service, std::move(request), caller);
                EXPECT_EQ(answer.status, 200) << target << answer.body << " with " << lacking;
            }
        }
    }
    EXPECT_GT(told, 50);
    EXPECT_GT(unmissed, 20);
}

TEST_F(LiveTest, WhateverIsOfferedCanBeBoughtOnAnyDay) {
    database.Run("UPDATE players SET park = 1");
    std::set<string> sold;
    for (int i = 0; i < 14; ++i, clock.Sleep(std::chrono::hours(12))) {
        for (const int level : {10, 25}) {
            Reach(level);
            const Json answer = Live("GET /api/v1/games/165/offers");
            for (const Json& offer : answer["offers"]) {
                for (const Json& product : offer["products"]) {
                    sold.insert(product["id"]);
                    const Json wish{{"productId", product["id"]}, {"sku", product["price"]["sku"]}};
                    EXPECT_EQ(
                        Ask("store", "POST /v1/offers/purchase-intentions", {{"purchaseIntention", wish}})
                            .status,
                        200)
                        << offer["id"] << product;
                }
            }
        }
    }
    EXPECT_TRUE(sold.contains("family_ticket")) << "which the shop sells as well";
}

TEST_F(LiveTest, AnOfferThatWaitsIsOnOnceItWasEnabled) {
    const auto enabled = [&] {
        const Json answer = Live("GET /api/v1/games/165/offers");
        for (const Json& offer : answer["offers"]) {
            if (offer["id"] == "grand-opening") return offer["enabled"].get<bool>();
        }
        return false;
    };
    const string enable = "POST /api/v1/players/ann/offers/grand-opening/enable";
    EXPECT_EQ(Ask("live", enable).status, 404) << "for those in the second park";
    database.Run("UPDATE players SET park = 1");
    EXPECT_FALSE(enabled());
    EXPECT_EQ(Ask("live", enable).status, 200);
    EXPECT_TRUE(enabled());
    EXPECT_EQ(Ask("live", "POST /api/v1/players/ann/offers/weekend-bundle/enable").status, 404);
}

TEST_F(LiveTest, PagesTellWhatThePlayerGets) {
    const auto tickets = [this](const string& language = "de") {
        return Bundle(language)["attributes"]["AWARD_TICKETS 1"];
    };
    EXPECT_EQ(tickets(), "9.000") << "more at level 10";
    EXPECT_EQ(tickets("en-us"), "9,000");
    EXPECT_EQ(tickets("fr"), "9\u00a0000") << "with a gap that can be seen";
    database.Run("INSERT INTO leagues VALUES ('t', 'ann', 3, 5)");
    EXPECT_EQ(tickets(), "9.720") << "and more in a high league";
}

TEST_F(LiveTest, PagesComeWholeOrInTheRestThatIsMissing) {
    const Json delivery = Bundle();
    EXPECT_EQ(delivery["attributes"]["title"], "Wochenendpaket");
    const string address = delivery["assetBundle"]["address"];
    const string folder =
        address.substr(string("https://live.loopride.example").size(),
                       address.rfind('/') + 1 - string("https://live.loopride.example").size());
    const Json files = Live("GET " + folder + "catalog.json")["files"];
    EXPECT_GT(files.size(), 3u);
    for (const Json& file : files) {
        const string name = file["key"], sum = file["sha256"];
        const string content = Ask("live", "GET " + folder + name).body;
        EXPECT_EQ(Engine::ToHex(Engine::Sha256(content)), sum) << name;
        EXPECT_EQ(content.find("enddatetime=\"2027-01-03T12:00:00Z\"") != content.npos,
                  name == "template.html");
        range = "bytes=100-";
        const Answer rest = Ask("live", "GET " + folder + name);
        range.clear();
        EXPECT_EQ(rest.status, 206);
        EXPECT_EQ(rest.body, content.substr(100));
    }
    for (const char* wrong : {"GET /pages/weekend-bundle/0-0/catalog.json", "GET /pages/../0-0/catalog.json",
                              "GET /pages/nothing/0-0/hero.png"}) {
        EXPECT_EQ(Ask("live", wrong).status, 404) << wrong;
    }
}

TEST_F(LiveTest, ATicketStopsAtOneFieldAndPaysOnce) {
    const string spin = "POST /api/v1/games/165/player/ann/wheels/prize-wheel/spin";
    const auto with = [](const char* kind, const string& ticket) {
        return Json{{"wheel_id", string("prize-wheel-") + kind}, {"ticket", ticket}};
    };
    const string ticket =
        Live("GET /api/v1/games/165/player/ann/wheels")["grouped_wheels"][0]["wheels"][0]["tickets"][0];
    const Json first = Live(spin, with("free", ticket));
    EXPECT_TRUE(first["grouped_wheel"]["wheels"][0]["tickets"].empty());
    EXPECT_EQ(Live(spin, with("free", ticket))["field"], first["field"]) << "the answer may have been lost";
    EXPECT_THAT(Prizes(), ElementsAre("wheel-prize-wheel-free-" + ticket));
    EXPECT_EQ(Ask("live", spin, with("free", "forged")).status, 409);

    // One that costs something comes along with a purchase, under a number that the game makes up.
    EXPECT_EQ(Ask("live", spin, with("premium", "mine")).status, 409);
    Pay("tickets_1", "payment");
    const Json bought = Live(spin, with("premium", "mine"));
    EXPECT_EQ(Live(spin, with("premium", "mine"))["field"], bought["field"]);
    EXPECT_EQ(Ask("live", spin, with("premium", "another")).status, 409) << "one payment, one spin";
    EXPECT_EQ(Prizes().size(), 2u);
}

TEST_F(LiveTest, AWheelThatWaitsForSomethingComesOnceADay) {
    const Json event{{"event_name", "OutOfTickets"}, {"trace_id", "x"}};
    const auto waiting = [&] { return database.Run("SELECT action FROM triggers").size(); };
    Live("POST /api/v1/events", {{"event_name", "Jumped"}, {"trace_id", "x"}});
    Live("POST /api/v1/events", event);
    Live("POST /api/v1/events", event);
    EXPECT_EQ(waiting(), 1u);
    clock.SetUtcNow(*Engine::ParseDate("2027-01-02T13:00:00Z"));
    Live("POST /api/v1/events", event);
    EXPECT_EQ(waiting(), 2u);
}

TEST_F(LiveTest, BalloonsHideAllPrizesAndTheJackpotOpensTheNextBoard) {
    const Json blast = Live("GET /api/v1/games/165/players/ann/blasts")["blasts"][0];
    const string flip =
        "POST /api/v1/games/165/player/ann/blast/" + std::to_string(blast["id"].get<int>()) + "/flip";
    Live(flip, {{"index", 0}});
    EXPECT_EQ(Ask("live", flip, {{"index", 0}}).status, 409);
    EXPECT_EQ(Ask("live", flip, {{"index", 99}}).status, 404);
    const string sku = blast["boards"][0]["offers"][0]["price_sku"];
    const auto details = [&] { return Live("GET " + flip.substr(5, flip.size() - 10))["player_details"]; };
    for (int i = 1; details()["board_number"] == 1; ++i) {
        if (details()["picks"] == 0) {
            EXPECT_EQ(Ask("live", flip, {{"index", i}}).status, 409);
            Pay(sku, "more " + std::to_string(i));
        }
        const int picks = details()["picks"];
        ASSERT_GT(picks, 0) << "what was paid for is there at once";
        Live(flip, {{"index", i}});
        EXPECT_EQ(details()["picks"], picks - 1) << "also on the next board";
    }
    EXPECT_FALSE(Prizes().empty());
    // Whoever runs the servers has made it shorter since.
    database.Run("UPDATE blasts SET board = 9, popped = '[99]'");
    EXPECT_EQ(details()["board_number"], blast["boards"].size());
}

TEST_F(LiveTest, AWholeSetPaysOnce) {
    const string open = "POST /api/v1/games/165/players/ann/packs/3/open";
    for (int i = 0; i < 400 && Prizes().empty(); ++i) Live(open);
    ASSERT_FALSE(Prizes().empty());
    const std::vector<string> first = Prizes();
    const Json albums = Live("GET /api/v1/games/165/players/ann/albums")["albums"];
    int achieved = 0;
    for (const Json& album : albums) {
        for (const Json& chapter : album["chapters"]) {
            for (const Json& set : chapter["sets"]) {
                achieved += set["achievement"]["achieved"].get<bool>() ? 1 : 0;
                const string picture = set["catalog_asset_key"];
                EXPECT_TRUE(std::filesystem::exists(LOOPRIDE_SOURCE "/content/pictures/" + picture + ".svg"));
            }
        }
    }
    EXPECT_GE(achieved, 1);
    Live(open);
    for (const string& number : first) EXPECT_THAT(Prizes(), testing::Contains(number).Times(1));
}

}  // namespace
}  // namespace Backend
