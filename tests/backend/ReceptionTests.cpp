/*
 * Sends requests to a Reception, which stands before several services, and checks the status, the
 * body and what is left in the database and the folder. Ask speaks in the name of the current
 * caller, and Be makes an account and turns it into that caller. Tests often build the reception
 * anew with other settings over the same database, so accounts and documents outlast it. The clock
 * is moved by hand, by default a second for each Ask, which matters wherever requests are limited
 * or things run out. The last tests use the database without a reception.
 */
#include "backend/Reception.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <fstream>
#include <sstream>

#include "engine/core/Clock.h"
#include "tests/support/AskBackend.h"
#include "tests/support/FullDisk.h"
#include "tests/support/SwiftDatabase.h"
#include "tests/support/TestFolder.h"

namespace Backend {
namespace {

using Engine::Json;
using std::string;

class ReceptionTest : public testing::Test {
protected:
    // The service comes apart from the method and the target, which are parted at the first blank:
    // "GET /documents/a" becomes "GET" and "/documents/a".
    Answer Ask(const string& service, const string& what, const string& body = "") {
        const std::size_t blank = what.find(' ');
        Request request = Request::To(what.substr(0, blank), what.substr(blank + 1));
        request.body = body;
        // Nobody here is in a hurry, but for the test that is.
        clock.Sleep(pause);
        return Backend::Ask(*reception, service, std::move(request), caller);
    }
    Answer Create(const string& id, const string& proof = "") {
        return Ask(
            "authentication", "POST /accounts",
            Json{{"tenantId", "t"}, {"id", id}, {"accountData", {{"fiu", "device"}}}, {"deviceProof", proof}}
                .dump());
    }
    Answer SignIn(const string& id, const string& token) {
        return Ask("authentication", "POST /accounts:authenticate",
                   Json{{"tenantId", "t"}, {"accountId", id}, {"securityToken", token}}.dump());
    }
    // A refused creation holds no token, and reading it as a string throws, so a test stops here
    // and doesn't go on with an empty one.
    static string TokenIn(const Answer& answer) {
        return Engine::ParseJson(answer.body)["account"]["securityToken"].get<string>();
    }
    // The creation still goes out in the name of the caller before, who is replaced once the token
    // is there. An id works once in a test, since a second creation without a proof is refused
    // with 409.
    void Be(const string& id) { caller = {"t", id, TokenIn(Create(id))}; }

    Engine::Clock clock{Engine::Clock::Source::Hand};
    std::chrono::seconds pause{1};
    SwiftDatabase database;
    // Held by pointer so that a test can put one with other settings in its place. It stands after
    // the database that it is given, and so goes before it.
    std::unique_ptr<Reception> reception = std::make_unique<Reception>(database, Settings{});
    Caller caller;
};

TEST_F(ReceptionTest, WhatAGameSendsAgainIsWrittenDownOnce) {
    const TestFolder folder;
    reception = std::make_unique<Reception>(database, Settings{.folder = folder.path});
    Be("ann");
    // Builds its own request, as Ask sets no headers. The service is part of the key, so the two
    // services don't share one, and an empty name sends no key at all.
    const auto send = [&](const string& service, const char* target, const char* body, const string& name) {
        Request letter = Request::To("POST", target);
        letter.body = body;
        if (!name.empty()) letter.headers["idempotency-key"] = service + name;
        clock.Sleep(pause);
        return Backend::Ask(*reception, service, std::move(letter), caller).status;
    };
    {
        // What failed mustn't be remembered as done: the same key comes again below, and then the
        // line has to be written.
        const FullDisk full;
        EXPECT_EQ(send("analytics", "/v1/events", R"({"events":[{"event":"Jumped"}]})", "1"), 500);
    }
    EXPECT_EQ(folder.Read("events.jsonl"), "") << "a part of a line would spoil the next one";
    // Four requests leave three lines: the second "1" is known already, "2" is new, and one
    // without a key can't be recognised, so it is written.
    for (const char* name : {"1", "1", "2", ""}) {
        EXPECT_EQ(send("analytics", "/v1/events", R"({"events":[{"event":"Jumped"}]})", name), 200);
        EXPECT_EQ(send("remote-logging", "/v1/flush", R"({"messages":[{"message":"oh"}]})", name), 200);
    }
    for (const char* file : {"events.jsonl", "logs.jsonl"})
        EXPECT_EQ(std::ranges::count(folder.Read(file), '\n'), 3) << file;
}

TEST_F(ReceptionTest, WhoAsksAgainAsTheAnswerWasLostPaysOnce) {
    const TestFolder folder;
    reception =
        std::make_unique<Reception>(database, Settings{.folder = folder.path, .isForOnePlayer = true});
    Be("ann");
    // Gives the balance after the payment, which shows whether it was taken again: 9'900 after one
    // payment of 100, 9'800 after two.
    const auto deduct = [this](const string& name) {
        Request request = Request::To("POST", "/v1/wallet/deduct");
        request.headers["idempotency-key"] = name;
        request.body = R"({"currencies":{"coin":100}})";
        const Answer answer = Backend::Ask(*reception, "wallet", std::move(request), caller);
        return Engine::ParseJson(answer.body)["walletBalance"]["currencies"]["coin"]["amount"].get<int>();
    };
    EXPECT_EQ(deduct("first"), 9'900);
    // A thousand other requests with keys of their own come between the payment and its
    // repetition. They mustn't push out what is remembered of the payment.
    for (int i = 0; i < 1'000; ++i) {
        Request letter = Request::To("POST", "/v1/events");
        letter.headers["idempotency-key"] = std::to_string(i);
        letter.body = "{}";
        clock.Sleep(pause);
        ASSERT_EQ(Backend::Ask(*reception, "analytics", std::move(letter), caller).status, 200);
    }
    EXPECT_EQ(deduct("first"), 9'900) << "all players tell what they do, again and again";
    EXPECT_EQ(deduct("second"), 9'800);
    // The wallet has just had the key "second". If keys were compared without the service, this
    // would get the wallet's answer, which doesn't name the park.
    Request document = Request::To("POST", "/documents/park");
    document.headers["idempotency-key"] = "second";
    document.body = R"({"document":7})";
    EXPECT_NE(Backend::Ask(*reception, "cloud-save", std::move(document), caller).body.find("park"),
              string::npos)
        << "another service is asked";
    // The same key from another player is a new payment, out of a balance of their own.
    Be("ben");
    EXPECT_EQ(deduct("first"), 9'900) << "it is somebody else's";
}

TEST_F(ReceptionTest, OnlyPlayersThemselvesAreLetIn) {
    // The body names ben, but what ann sends has to be found under ann: the caller decides whose
    // document it is, not the body.
    const string document = R"({"document": 7, "account_id": "ben"})";
    EXPECT_EQ(Ask("cloud-save", "POST /documents/a", document).status, 401);
    Be("ben");
    Be("ann");
    const Caller ann = caller;
    // Each of them is wrong in one way: somebody else's token, none, an invented one, another
    // tenant, and no id.
    for (const Caller& stranger :
         {Caller{"t", "ben", ann.token}, Caller{"t", "ann", ""}, Caller{"t", "ann", "x"},
          Caller{"u", "ann", ann.token}, Caller{"t", "", ann.token}}) {
        caller = stranger;
        EXPECT_EQ(Ask("cloud-save", "POST /documents/a", document).status, 401);
        EXPECT_EQ(Ask("cloud-save", "GET /documents/a").status, 401);
    }
    caller = ann;
    EXPECT_EQ(Ask("cloud-save", "POST /documents/a", document).status, 200);
    EXPECT_NE(Ask("cloud-save", "GET /documents/a").body.find("\"data\":7"), string::npos);
    // A document, a method and a service that don't exist all give 404, while a body that can't be
    // parsed gives 400.
    EXPECT_EQ(Ask("cloud-save", "GET /documents/b").status, 404);
    EXPECT_EQ(Ask("cloud-save", "PUT /documents/a").status, 404);
    EXPECT_EQ(Ask("elsewhere", "GET /documents/a").status, 404);
    EXPECT_EQ(Ask("cloud-save", "POST /documents/a", "{").status, 400);
}

// Others know its name, and that of the device. Only the device knows what it said when it asked.
TEST_F(ReceptionTest, AnAccountIsGivenAgainOnlyToWhoeverAskedForIt) {
    const string first = TokenIn(Create("ann", "proof"));
    // Neither a missing proof nor another one opens the account. The same proof does, and the
    // token that was given first has to stay good after that.
    EXPECT_EQ(Create("ann").status, 409);
    EXPECT_EQ(Create("ann", "another").status, 409);
    EXPECT_EQ(SignIn("ann", first).status, 200);
    ASSERT_EQ(Create("ann", "proof").status, 200);
    EXPECT_EQ(SignIn("ann", first).status, 200) << "the first question may have arrived last";
    // Two empty proofs are equal, but they prove nothing: an account made without one isn't given
    // a second time.
    Create("ben");
    EXPECT_EQ(Create("ben").status, 409);
}

TEST_F(ReceptionTest, WhoIsUnknownIsTakenBackOnlyByAServerOfTheirOwn) {
    EXPECT_EQ(SignIn("ann", "token").status, 404);
    const string lost = R"({"tenantId":"t","id":"ben","securityToken":"token"})";
    EXPECT_EQ(Ask("authentication", "POST /accounts:restore", lost).status, 200);
    EXPECT_EQ(SignIn("ben", "token").status, 200) << "who asks for it keeps their token";
    // Restoring is for accounts that aren't there. The first call made this one, so the second is
    // refused and can't replace its token.
    EXPECT_EQ(Ask("authentication", "POST /accounts:restore", lost).status, 409);
    // With this setting an unknown account is made at sign-in, and whatever token it brings
    // becomes its own. An empty token is no token, so the first attempt leaves nothing behind.
    reception = std::make_unique<Reception>(database, Settings{.isForOnePlayer = true});
    EXPECT_EQ(SignIn("ann", "").status, 404);
    EXPECT_EQ(SignIn("ann", "token").status, 200);
    EXPECT_EQ(SignIn("ann", "thief").status, 401);
    // The refused attempt before must not have changed the token.
    EXPECT_EQ(SignIn("ann", "token").status, 200);
}

// What stands for a proof lies in the servers' folder.
TEST_F(ReceptionTest, OnlyWhoMayReadTheServersFilesLinksAndFindsAccounts) {
    Be("ann");
    const string link = Json{
        {"tenantId", "t"},
        {"accountId", "ann"},
        {"providerUserId", "ann@example.org"},
        {"providerUserToken",
         "secret"}}.dump();
    // The address was linked with its @ and is looked for with %40, so the query has to be decoded
    // before it is compared.
    const string find =
        "GET /providers/dummyemail/accounts?tenantId=t&providerUserId=ann%40example.org&providerUserToken="
        "secret";
    // This reception has no proof in its settings, so the one that is sent can't match.
    EXPECT_EQ(Ask("authentication", "POST /providers/dummyemail/accounts", link).status, 401);
    // Another version of the servers has kept more here.
    database.Run("ALTER TABLE identities ADD COLUMN predecessors");
    // The table now has a column that this reception doesn't know. The link must still be written,
    // so a statement that counts on the number of columns would fail here.
    reception = std::make_unique<Reception>(database, Settings{.proof = "secret"});
    EXPECT_EQ(Ask("authentication", "POST /providers/dummyemail/accounts", link).status, 200);
    EXPECT_EQ(Ask("authentication", find).status, 200);
    // The link is still in the database, so the 401 comes from the proof alone. An empty one in
    // the settings lets nobody in.
    for (const char* proof : {"", "another"}) {
        reception = std::make_unique<Reception>(database, Settings{.proof = proof});
        EXPECT_EQ(Ask("authentication", find).status, 401);
    }
}

TEST_F(ReceptionTest, NobodyFillsTheDiskOrTheMemory) {
    const string tooLong(200, 'x'), large(70'000, 'x');
    // A name that is too long is a bad request, 400. Content that is too large gives 413, and a
    // target that is too long gives 414.
    EXPECT_EQ(Create(tooLong).status, 400);
    EXPECT_EQ(Create("ann", large).status, 413);
    Be("ann");
    EXPECT_EQ(Ask("cloud-save", "POST /documents/" + tooLong, "{}").status, 414);
    EXPECT_EQ(Ask("cloud-save", "POST /documents/a", Json{{"document", large}}.dump()).status, 413);
    // The same 10'000 characters are too much for a public document but not for one's own.
    const string fair = Json{{"document", string(10'000, 'x')}}.dump();
    EXPECT_EQ(Ask("cloud-save", "POST /public-documents/a", fair).status, 413);
    EXPECT_EQ(Ask("cloud-save", "POST /documents/a", fair).status, 200);
    // Two megabytes of blanks hold no document at all, so the body is refused for its size.
    EXPECT_EQ(Ask("cloud-save", "POST /documents/a", string(2 << 20, ' ')).status, 413);
    EXPECT_EQ(Ask("cloud-save", "POST /get-public-documents/a",
                  Json{{"public_account_ids", std::vector<string>(202, "ann")}}.dump())
                  .status,
              400);
    // Writes documents "0", "1" and so on until one is refused, and counts them. The bound ends
    // the loop if there is no limit.
    int kept = 0;
    while (kept < 1'000 &&
           Ask("cloud-save", "POST /documents/" + std::to_string(kept), R"({"document": 1})").status == 200)
        ++kept;
    EXPECT_LE(kept, 200);
    // At the limit a new document is refused, but one that exists can still be replaced, or a
    // player could save nothing any more.
    EXPECT_EQ(Ask("cloud-save", "POST /documents/0", R"({"document": 2})").status, 200)
        << "it was there before";
    Be("ben");
    // Each of these letters takes two bytes, so 30'000 of them make 60'000 bytes. If characters
    // were counted instead, about twice as many documents would fit below.
    string umlauts;
    while (umlauts.size() < 60'000) umlauts += "\u00e4";
    for (kept = 0; kept < 200; ++kept) {
        const string body = Json{{"document", umlauts}}.dump();
        if (Ask("cloud-save", "POST /documents/" + std::to_string(kept), body).status != 200) break;
    }
    // 17 documents of 60'000 bytes are 1'020'000, which is under the 1'048'576 of a megabyte. One
    // more would make 1'080'000.
    EXPECT_EQ(kept, 17) << "all of them together fill a megabyte";
    // Written past the reception, as it would refuse it: 120'000 bytes more put ben over the
    // limit. Replacing a document by a smaller one has to work even then.
    database.Run("INSERT INTO documents VALUES ('t', 'ben', 'documents', 'old', 0, ?)", {umlauts + umlauts});
    EXPECT_EQ(Ask("cloud-save", "POST /documents/0", R"({"document": 2})").status, 200)
        << "there was room for more once";
}

TEST_F(ReceptionTest, AConfigurationWithAFaultCostsNoneOfTheOthers) {
    const TestFolder folder;
    reception = std::make_unique<Reception>(database, Settings{.folder = folder.path});
    // The closing brace is missing, so this one can't be parsed.
    folder.Write("configuration/Bad.json", R"({"lives":5)");
    folder.Write("configuration/Good.json", R"({"lives":5})");
    // Without scopes all are asked for, and otherwise those in the list. The %20 stands for a
    // blank after the comma, which must not become part of the name "Good".
    for (const string scopes : {"", "?configurationScopes=Bad,%20Good"})
        EXPECT_EQ(Ask("configuration", "GET /v1/configurations" + scopes).body,
                  R"({"configurations":{"Good":{"lives":5}}})");
}

// What is said once takes little, and what comes of it much.
TEST_F(ReceptionTest, NobodyLetsTheServersRepeatThemselves) {
    const TestFolder folder;
    reception = std::make_unique<Reception>(database, Settings{.folder = folder.path});
    Be("ann");
    // Gives that many empty objects with commas between them, without the brackets: list(3) is
    // "{},{},{}".
    const auto list = [](int count) {
        string text = "{}";
        for (int i = 1; i < count; ++i) text += ",{}";
        return text;
    };
    // many is one more than a thousand. manyMore goes into a single message, where a limit on the
    // number of messages alone wouldn't stop it; it takes just three bytes for each object.
    const string longText(5'000, 'x'), many = list(1'001), manyMore = list(50'000);
    // Ends inside the open list, so that the messages can follow. The id goes with each message:
    // 200 times 4'000 characters are 800'000 and pass, but 1'000 times are 4'000'000 and don't,
    // although that request has only some 7'000 bytes.
    const string longHead = R"({"session_id":")" + string(4'000, 'x') + R"(","messages":[)";
    const struct {
        const char *service, *what;
        string body;
        int status;
    } cases[] = {
        {"remote-logging", "POST /v1/flush", R"({"session_id":"s","messages":[{}]})", 200},
        {"remote-logging", "POST /v1/flush", R"({"session_id":"s","messages":[)" + many + "]}", 400},
        {"remote-logging", "POST /v1/flush", R"({"session_id":")" + longText + R"(","messages":[{}]})", 400},
        {"remote-logging", "POST /v1/flush", longHead + list(200) + "]}", 200},
        {"remote-logging", "POST /v1/flush", longHead + list(1'000) + "]}", 400},
        {"analytics", "POST /v1/events", R"({"headers":{"os":"x"},"events":[{}]})", 200},
        {"analytics", "POST /v1/events", R"({"headers":{"os":"x"},"events":[)" + many + "]}", 400},
        {"analytics", "POST /v1/events", R"({"headers":{"os":")" + longText + R"("},"events":[{}]})", 400},
        {"remote-logging", "POST /v1/flush", R"({"session_id":"s","messages":[{"a":[)" + manyMore + "]}]}",
         400},
    };
    // The bodies are long, so a failure shows no more than their first 40 characters.
    for (const auto& [service, what, body, status] : cases)
        EXPECT_EQ(Ask(service, what, body).status, status) << what << ' ' << body.substr(0, 40);
}

TEST_F(ReceptionTest, OfEqualsWhoeverWasThereFirstStandsBeforeTheOthers) {
    // Written in this order, a second apart. Three of them have 5 points, and the time has to
    // decide between them.
    const std::pair<const char*, int> scores[] = {{"ann", 5}, {"ben", 7}, {"cem", 5}, {"dot", 5}, {"eve", 3}};
    for (const auto& [who, score] : scores) {
        Be(who);
        Ask("leaderboards", "PUT /l/world/score", Json{{"score", score}}.dump());
    }
    // Makes one text of the answer, such as "1ben 2ann ", so that ranks and order are compared at
    // once.
    const auto places = [&](const string& which) {
        string told;
        const Json answer = Engine::ParseJson(Ask("leaderboards", "GET /l/world/" + which).body);
        for (const Json& one : answer["members"]) told += one["rank"].dump() + one["id"].get<string>() + ' ';
        return told;
    };
    EXPECT_EQ(places("top/1?pageSize=10"), "1ben 2ann 3cem 4dot 5eve ");
    // A page of three around dot holds one neighbour on either side.
    EXPECT_EQ(places("members/dot/around?pageSize=3"), "3cem 4dot 5eve ");
    // The order of the question doesn't matter: the answer goes by rank, names cem once though
    // asked for twice, and leaves out whoever has no score.
    EXPECT_EQ(places("members?ids=eve,cem,nobody,cem,dot"), "3cem 4dot 5eve ");
    EXPECT_EQ(places("members?ids=dot"), "4dot ");
}

// Others have to read it.
TEST_F(ReceptionTest, NamesAndNotesAreShort) {
    Be("ann");
    // The text under test goes between before and after, which together make a whole body.
    const struct {
        const char *service, *what;
        string before, after;
    } cases[] = {
        {"leaderboards", "PUT /l/world/score", R"({"score":1,"metadata":{"note":")", R"("}})"},
        {"clans", "PUT /games/t/players/ann", R"({"name":")", R"("})"},
        {"clans", "POST /games/t/clans", R"({"publicID":"c","allowApplication":true,"name":")", R"("})"},
        {"deep-link", "POST /deeplink", R"({"domain":"d","action_id":"a","payload":")", R"("})"},
    };
    // The length that is accepted comes last. The clan doesn't exist yet when the longer names are
    // tried, so they are refused for their length and not because the clan is there.
    for (const auto& [service, what, before, after] : cases) {
        EXPECT_EQ(Ask(service, what, before + string(2'000, 'x') + after).status, 400) << what;
        EXPECT_EQ(Ask(service, what, before + string(20'000, 'x') + after).status, 413) << what;
        EXPECT_EQ(Ask(service, what, before + string(900, 'x') + after).status, 200) << what;
    }
    int boards = 0;
    // A player can't open boards without end, each under another name.
    while (boards < 1'000 &&
           Ask("leaderboards", "PUT /l/" + std::to_string(boards) + "/score", R"({"score":1})").status == 200)
        ++boards;
    EXPECT_LE(boards, 200);
}

TEST_F(ReceptionTest, ADeletedAccountIsGoneForGood) {
    const string clan = "/games/t/clans/c";
    Be("ben");
    const Caller ben = caller;
    Be("ann");
    // With autoJoin an application makes a member at once, so ben is in the clan when its owner
    // goes.
    Ask("clans", "POST /games/t/clans",
        R"({"publicID":"c","name":"C","allowApplication":true,"autoJoin":true})");
    // Shows that the account does stand in what is kept of a link, or finding nothing of it later
    // would prove little.
    const string link = Ask("deep-link", "POST /deeplink", R"({"domain":"d","action_id":"a"})").body;
    EXPECT_NE(link.find("ann"), string::npos);
    // She came by one that is over since.
    const Caller ann = caller;
    // Makes a link of ben's that lasts two seconds and gives its short id. It leaves ben as the
    // caller.
    const auto invite = [&] {
        caller = ben;
        const string wish = R"({"domain":"d","action_id":"a","seconds_to_expire":2})";
        return Engine::ParseJson(Ask("deep-link", "POST /deeplink", wish).body)["deep_link"]["short_id"];
    };
    const Json came{{"originating_deeplink_short_id", invite()}};
    // One second has passed since the link was made, so it still holds when she comes by it.
    caller = ann;
    EXPECT_EQ(Ask("deep-link", "POST /install", came.dump()).status, 200);
    // The id isn't needed here. The call lets another second pass, so that the first link is over,
    // and makes ben the caller for what follows.
    invite();
    EXPECT_EQ(Ask("clans", "POST " + clan + "/memberships/application", "{}").status, 200);
    Ask("user-report", "POST /user-report/player", R"({"reason":["Spam"],"reported_account_id":"ann"})");

    Forget({"t", "ann"}, database, {});
    // Goes through whatever tables there are, so that one added later is checked as well. A field
    // counts if the whole of it is her id.
    for (const Row& table : database.Run("SELECT name FROM sqlite_master WHERE type = 'table'")) {
        for (const Row& row : database.Run("SELECT * FROM " + table[0]))
            EXPECT_EQ(std::ranges::count(row, "ann"), 0) << table[0];
    }
    // The report was ben's, but it was about her, so it goes too.
    EXPECT_EQ(database.Run("SELECT * FROM reports").size(), 0u);
    // The clan outlives its owner and passes to the member who is left.
    EXPECT_NE(Ask("clans", "GET " + clan).body.find(R"("owner":{"publicID":"ben")"), string::npos);

    // Neither by another device that still has it, nor by somebody else.
    reception = std::make_unique<Reception>(database, Settings{.isForOnePlayer = true});
    // A server for one player takes back accounts it doesn't know, so this one must still be known
    // as deleted, although no field holds its id any more.
    EXPECT_EQ(SignIn("ann", "token").status, 410);
    EXPECT_EQ(Create("ann").status, 409);
    EXPECT_EQ(Create("bot-3").status, 400) << "whoever hits that bot would hit them";
}

TEST_F(ReceptionTest, WhatADeletedPlayerDidIsGoneAsWell) {
    const TestFolder folder;
    const Settings settings{.folder = folder.path};
    reception = std::make_unique<Reception>(database, settings);
    const auto jump = [this] {
        return Ask("analytics", "POST /v1/events", R"({"events":[{"event":"Jumped"}]})").status;
    };
    // anna begins like ann, so lines must be picked by the whole name and not by a part of it.
    for (const char* player : {"ann", "ben", "cem", "anna"}) {
        Be(player);
        jump();
    }
    // Gives the older file the same four lines, since a deleted player has to vanish from both.
    folder.Write("events.old.jsonl", folder.Read("events.jsonl"));
    // Lists the players of all lines, those of events.jsonl first and then those of the older
    // file.
    const auto left = [&] {
        string players;
        for (const char* file : {"events.jsonl", "events.old.jsonl"}) {
            std::istringstream lines(folder.Read(file));
            for (string line; std::getline(lines, line);)
                players += Engine::ParseJson(line)["player"].get<string>() + ' ';
        }
        return players;
    };

    Forget({"t", "ann"}, database, settings);
    EXPECT_EQ(left(), "ben cem anna ben cem anna ");
    Forget({"t", "ben"}, database, settings);
    EXPECT_EQ(left(), "ben cem anna ben cem anna ") << "all wait while it is read, so not for each who goes";
    // ben's lines were left because the files had just been read for ann. After a minute they may
    // be read again, but now the disk is full, and what can't be written anew mustn't be lost.
    clock.Sleep(std::chrono::minutes(1));
    {
        const FullDisk full;
        Forget({"t", "cem"}, database, settings);
    }
    clock.Sleep(std::chrono::minutes(1));
    // Nobody calls Forget again: ben and cem have to be gone once the next event is taken. The
    // caller is still anna, so two lines of hers are in the newer file and one in the older.
    EXPECT_EQ(jump(), 200);
    EXPECT_EQ(left(), "anna anna anna ");
}

TEST_F(ReceptionTest, AClanKeepsOnlyTheLastWhomItTurnedDown) {
    Be("ann");
    const Caller ann = caller;
    // Without autoJoin an application waits for an answer, so it can be turned down.
    Ask("clans", "POST /games/t/clans", R"({"publicID":"c","name":"C","allowApplication":true})");
    const string apply = "POST /games/t/clans/c/memberships/application";
    for (int i = 0; i < 110; ++i) {
        Be(std::to_string(i));
        ASSERT_EQ(Ask("clans", apply, "{}").status, 200);
        // exchange hands over the applicant and makes ann the caller in one step, as the refusal
        // has to come from her.
        const string who = Json{{"playerPublicID", std::exchange(caller, ann).id}}.dump();
        ASSERT_EQ(Ask("clans", apply + "/deny", who).status, 200);
    }
    // Of 110 who were turned down the last 100 stay, so "0" to "9" are gone and "10" is the
    // oldest. The clock moves with each request, which gives the order by time a meaning.
    const std::vector<Row> kept = database.Run("SELECT account FROM clan_members ORDER BY time");
    ASSERT_EQ(kept.size(), 100u);
    EXPECT_EQ(kept.front()[0], "10");
}

TEST_F(ReceptionTest, WhoHurriesWaitsAloneAndIsHeardLater) {
    // Now the clock stands still between requests, so none of the allowance comes back while a
    // loop runs.
    pause = {};
    int made = 0;
    while (made < 1'000 && Create(std::to_string(made)).status == 200) ++made;
    // The exact limit is left open: a few players at one address must get in, but not hundreds at
    // once.
    EXPECT_GE(made, 10);
    EXPECT_LE(made, 100);
    EXPECT_EQ(Create("ann").status, 429);
    clock.Sleep(std::chrono::minutes(1));
    // An empty id is refused before it costs anything. If refusals counted, the creation after
    // them would get 429.
    for (int i = 0; i < 1'000; ++i) ASSERT_EQ(Create("").status, 400);
    EXPECT_EQ(Create("dot").status, 200) << "only accounts that were made count";
    for (int i = 0; i < 1'000; ++i)
        ASSERT_EQ(SignIn("0", "x").status, 401) << "others from the same address still get in";
    // Gives time for the allowance to return before two more accounts are made.
    clock.Sleep(std::chrono::minutes(1));
    Be("ann");
    const Caller ann = caller;
    Be("ben");
    // The document doesn't exist, so 404 means that the question was heard and 429 that it wasn't.
    const auto look = [&] { return Ask("cloud-save", "GET /documents/a").status; };
    int looked = 0;
    while (looked < 1'000 && look() == 404) ++looked;
    EXPECT_LE(looked, 200);
    EXPECT_EQ(look(), 429);
    // The clock hasn't moved since ben was turned away, so ann gets her answer because each
    // account is counted for itself.
    caller = ann;
    EXPECT_EQ(look(), 404);
}

TEST(DatabaseTest, ATransactionHoldsWholeOrNotAtAll) {
    Database database(":memory:");
    database.Run("CREATE TABLE coins (player TEXT PRIMARY KEY, count INTEGER)");
    // Gives the number of rows and the sum of the coins. The sum over no rows is NULL in SQL, so
    // the check on the empty table reads the number.
    const auto count = [&] { return database.Run("SELECT count(*), sum(count) FROM coins")[0]; };
    {
        // Nothing commits this one. The second row breaks the primary key, and at the end of the
        // block the first, which went in well, has to go with it.
        Transaction transaction(database);
        database.Run("INSERT INTO coins VALUES (?, ?)", {"ann", 5});
        EXPECT_THROW(database.Run("INSERT INTO coins VALUES (?, ?)", {"ann", 6}), std::runtime_error);
    }
    EXPECT_EQ(count().Number(0), 0);
    {
        Transaction transaction(database);
        database.Run("INSERT INTO coins VALUES (?, ?)", {"ann", 5});
        transaction.Commit();
    }
    EXPECT_EQ(count().Number(1), 5);
}

// Most of it still reads well, so that a look at the beginning tells nothing.
TEST(DatabaseTest, ADamagedPageCostsOnlyWhatWasRemembered) {
    const TestFolder folder;
    const auto path = folder.path / "some.sqlite";
    // Runs on the new file and again on the damaged one, so the table may be there already. The
    // names are the same both times.
    const auto write = [](Database& database) {
        database.Run("CREATE TABLE IF NOT EXISTS names (name TEXT PRIMARY KEY)");
        for (int i = 0; i < 1'000; ++i)
            database.Run("INSERT INTO names VALUES (?)", {"name " + std::to_string(i)});
    };
    {
        // The block closes the database before its file is damaged, and one transaction spares a
        // write to the disk for each of the thousand rows.
        Database database(path);
        Transaction transaction(database);
        write(database);
        transaction.Commit();
    }
    // Overwrites bytes 4'096 to 8'191 and leaves the header before them whole. Opening for reading
    // as well keeps the rest of the file, and the stream closes at the end of the statement,
    // before the database opens it.
    std::fstream(path, std::ios::binary | std::ios::in | std::ios::out).seekp(4'096) << string(4'096, '\xA5');
    Database database(path);
    Transaction transaction(database);
    // The names are unique, so these inserts would throw if the old rows were still there. That
    // they pass shows an empty table, while the damaged file is kept under another name.
    write(database);
    EXPECT_TRUE(std::filesystem::exists(folder.path / "some.sqlite.damaged"));
}

}  // namespace
}  // namespace Backend
