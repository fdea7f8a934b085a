/*
 * Checks the help desk: letters that players write, reports about other players, and who may read
 * them. Requests go through Reception to the "support" service, which keeps both kinds in the
 * database, and the tests look at the answers or count the rows. Letters are numbered in one
 * sequence across players, and the hand-moved clock decides whether a letter is a repetition and
 * how many a player may still write. The fixture runs with the developers' setting on, which opens
 * the lists.
 */
#include <gmock/gmock.h>

#include "backend/Reception.h"
#include "engine/core/Clock.h"
#include "engine/core/Crypto.h"
#include "tests/support/AskBackend.h"
#include "tests/support/SwiftDatabase.h"

namespace Backend {
namespace {

using Engine::Json;
using std::string;

// Ann and Ben write to the help desk.
class SupportTest : public testing::Test {
protected:
    SupportTest() {
        for (const char* id : {"ann", "ben"}) {
            const Json account{{"tenantId", "t"}, {"id", id}, {"accountData", {{"fiu", id}}}};
            Request request = Request::To("POST", "/accounts");
            request.body = account.dump();
            const Answer made = Backend::Ask(reception, "authentication", std::move(request));
            callers[id] = {"t", id, Engine::ParseJson(made.body)["account"]["securityToken"]};
        }
    }

    // The key travels as the user name of Basic authorization with nothing after the colon. It
    // goes along with letters too, though the tests vary it for reports alone.
    Answer Ask(const string& who, const string& what, const string& body = "", const string& key = "secret") {
        const std::size_t blank = what.find(' ');
        Request request = Request::To(what.substr(0, blank), what.substr(blank + 1));
        request.body = body;
        request.headers["authorization"] = "Basic " + Engine::ToBase64(key + ':');
        clock.Sleep(std::chrono::seconds(1));
        return Backend::Ask(reception, "support", std::move(request), callers.at(who));
    }
    // The battery stands for the details that change between two sendings of the same letter, so
    // it can be varied while the message stays.
    static string Letter(const string& message, const string& battery = "50%") {
        const Json fields{{"13264922939409", "bill_real"}, {"12709334803985", battery}};
        return Json{{"form", 13384053095185}, {"tags", Json::array()}, {"message", message},
                    {"name", "Ann"},          {"email", ""},           {"fields", fields}}
            .dump();
    }
    // Gives the letter's number, or the status as a negative one: 400 becomes -400. Numbers start
    // at 1, so the two can't be mixed up.
    int Write(const string& who, const string& letter) {
        const Answer answer = Ask(who, "POST /api/v1/letters", letter);
        return answer.status == 200 ? Engine::ParseJson(answer.body)["number"].get<int>() : -answer.status;
    }
    // The table's name is put into the SQL as it is, so pass fixed names.
    std::int64_t Count(const string& table) {
        return database.Run("SELECT count(*) FROM " + table)[0].Number(0);
    }

    Engine::Clock clock{Engine::Clock::Source::Hand};
    SwiftDatabase database;
    // The Reception is built from the database and these settings, so both have to be declared
    // before it.
    Settings settings{
        .content = {LOOPRIDE_SOURCE "/content"}, .reportsKey = "secret", .isForDevelopers = true};
    Reception reception{database, settings};
    std::map<string, Caller> callers;
};

TEST_F(SupportTest, ALetterHasANumberHoweverOftenItIsSent) {
    EXPECT_EQ(Write("ann", Letter("Where are my tickets?")), 1);
    EXPECT_EQ(Write("ann", Letter("Where are my tickets?")), 1);
    EXPECT_EQ(Write("ann", Letter("Where are my tickets?", "49%")), 1)
        << "time goes by until it's sent again";
    // The same words from another player are a letter of their own.
    EXPECT_EQ(Write("ben", Letter("Where are my tickets?")), 2);
    EXPECT_EQ(Write("ann", Letter("They're here!")), 3);
    clock.Sleep(std::chrono::hours(1));
    EXPECT_EQ(Write("ann", Letter("Where are my tickets?")), 4) << "it has happened again";

    const Json letters = Engine::ParseJson(Ask("ben", "GET /api/v1/letters").body);
    ASSERT_EQ(letters.size(), 4u);
    // The newest comes first: the list holds the numbers 4, 3, 2 and 1, so index 1 is number 3.
    // Ben sees Ann's letters because of the developers' setting.
    EXPECT_EQ(letters[1]["player"], "ann");
    EXPECT_EQ(letters[1]["letter"]["message"], "They're here!");
}

TEST_F(SupportTest, LettersAreWrittenByPeople) {
    const string longest(10'000, 'a');
    // An outcome is what Write gives. 10,000 characters are still accepted and one more isn't.
    // Refused letters use up no number, so the one good letter here gets 1.
    const struct {
        string letter;
        int outcome;
    } cases[]{
        {Letter(""), -400}, {Letter(longest + "a"), -400}, {Letter(longest), 1}, {"{}", -400},
        {"hello", -400},
    };
    for (const auto& [letter, outcome] : cases)
        EXPECT_EQ(Write("ann", letter), outcome) << letter.substr(0, 99);
    // A comment behind the JSON doesn't spoil the letter.
    EXPECT_EQ(Write("ann", "{\"message\":\"Hi\"} // by hand"), 2);
    // These bring Ann to ten letters within a day, with a different text each time so that none
    // counts as a repetition. The eleventh is refused, and Ben's gets 11, so the refusal took no
    // number and the limit is Ann's own.
    for (int i = 3; i <= 10; ++i) EXPECT_EQ(Write("ann", Letter(std::to_string(i))), i);
    EXPECT_EQ(Write("ann", Letter("One more")), -429);
    EXPECT_EQ(Write("ben", Letter("And I?")), 11);
    clock.Sleep(std::chrono::hours(24));
    EXPECT_EQ(Write("ann", Letter("One more")), 12);
}

TEST_F(SupportTest, ReportsNeedTheirKeyAndStandThereOnce) {
    const string report =
        R"({"claimant":{},"defendant":{"support_id":"ben"},"report_details":{"report_id":"r1"}})";
    EXPECT_EQ(Ask("ann", "POST /api/reports/player", report, "guessed").status, 401);
    EXPECT_EQ(Ask("ann", "POST /api/reports/player", report, "").status, 401);
    EXPECT_EQ(Ask("ann", "POST /api/reports/friend", report).status, 404);
    // Neither a wrong key nor an unknown kind of report may leave a row behind.
    EXPECT_EQ(Count("reports"), 0);
    EXPECT_EQ(Ask("ann", "POST /api/reports/player", report).status, 200);
    // The same report_id is accepted again but stored once.
    EXPECT_EQ(Ask("ann", "POST /api/reports/player", report).status, 200);
    EXPECT_EQ(Count("reports"), 1);
    const Json reports = Engine::ParseJson(Ask("ann", "GET /api/reports").body);
    // The claimant in the report is empty, so the reporter has to come from the caller.
    EXPECT_EQ(reports[0]["reporter"], "ann");
}

TEST_F(SupportTest, WhoGoesTakesTheirLettersAlong) {
    Write("ann", Letter("Hello"));
    Write("ben", Letter("Hello"));
    const string report = R"({"defendant":{"support_id":"ben"},"report_details":{"report_id":"r1"}})";
    Ask("ann", "POST /api/reports/player", report);
    // The report was written by Ann about Ben, and it goes with him too. Of the letters, Ann's is
    // left.
    Forget({"t", "ben"}, database, settings);
    EXPECT_EQ(Count("letters"), 1);
    EXPECT_EQ(Count("reports"), 0);
}

TEST_F(SupportTest, PlayersDontReadOthersLetters) {
    settings.isForDevelopers = false;
    // A second Reception on the same database, without the developers' setting. It is asked
    // directly, since the fixture's Ask goes to the other one.
    Reception usual{database, settings};
    for (const char* list : {"/api/v1/letters", "/api/reports"})
        EXPECT_EQ(Backend::Ask(usual, "support", Request::To("GET", list), callers.at("ann")).status, 403);
}

}  // namespace
}  // namespace Backend
