#include "platform/accounts/PlatformIdentification.h"
#include "platform/analytics/Analytics.h"
#include "platform/clans/ClansCenter.h"
#include "platform/core/telemetry/PlatformMetrics.h"
#include "platform/friends/FriendsService.h"
#include "platform/leaderboards/LeaderboardCache.h"
#include "platform/links/DeepLinkService.h"
#include "tests/platform/PlatformTest.h"
#include "tests/platform/ServicesTest.h"

namespace Vuderaz::Platform {
namespace {

using std::string;

// Two players who share their servers. One plays at a time, and finds what the other has left.
class SocialTest : public ServicesTest {
protected:
    void As(const string& name, const std::function<void(Player&)>& play) {
        Player player(folder.path, name);
        ASSERT_EQ(player.SignIn(), "");
        player.RunUntil([&] { return player.platform->Get<Clans::ClansCenter>().IsInitialized(); });
        ids[name] = player.PlayerId();
        play(player);
    }
    // An id may stand in it as its player's name: {ann}.
    void Try(Player& player, string words, string answer) {
        for (string* text : {&words, &answer}) {
            for (const auto& [name, id] : ids)
                *text = std::regex_replace(*text, std::regex("\\{" + name + "\\}"), id);
        }
        Check(player, {{words.c_str(), answer.c_str()}});
    }

    std::map<string, string> ids;
};

TEST_F(SocialTest, ScoresStandInOneOrderForAll) {
    As("ann", [&](Player& ann) {
        Try(ann, "leaderboards top week 10", "success on communication, but no entity was found");
        Try(ann, "leaderboards score week 50", "ok");
        Try(ann, "leaderboards top week 10", R"(\[\{"id":"{ann}","score":50,"rank":1,"metadata":null\}\])");
    });
    As("ben", [&](Player& ben) {
        Try(ben, "leaderboards score week 70", "ok");
        const string both = R"("id":"{ben}","score":70,"rank":1.*"id":"{ann}","score":50,"rank":2)";
        Try(ben, "leaderboards top week 10", both);
        Try(ben, "leaderboards top week 1", R"("rank":1,"metadata":null\}\])");
        Try(ben, "leaderboards around week {ann} 5", both);
        Try(ben, "leaderboards entity week {ann}", R"("score":50,"rank":2)");
        Try(ben, "leaderboards entities week {ben} {ann}", both);
        Try(ben, "leaderboards entity week nobody", "no entity was found");
        Try(ben, "leaderboards entity ../week {ann}", "no entity was found");
        for (const char* page : {"top week 0", "top week 101", "around week {ann} 150"})
            Try(ben, string("leaderboards ") + page, "page size must be between 1 and 100");
    });
    // Also when the game starts again; the servers aren't asked.
    As("ben", [&](Player& ben) {
        Try(ben, "leaderboards cached-top week 10", R"("rank":1.*"rank":2)");
        Try(ben, "leaderboards cached-entity week {ann}", R"("score":50)");
        Try(ben, "leaderboards cached-entities week {ann} {ben}", R"("rank":1.*"rank":2)");
        Try(ben, "leaderboards cached-around week {ann} 5", R"("rank":1.*"rank":2)");
        Try(ben, "leaderboards cached-top week 20", "null");
        Try(ben, "leaderboards cached-top month 10", "null");
        Try(ben, "leaderboards clear", "ok");
        Try(ben, "leaderboards cached-top week 10", "null");
        Try(ben, "leaderboards score week 50", "ok");
    });
    // She was there before him, and has only said so again.
    As("ann", [&](Player& ann) {
        Try(ann, "leaderboards score week 50", "ok");
        Try(ann, "leaderboards top week 10",
            R"("id":"{ann}","score":50,"rank":1.*"id":"{ben}","score":50,"rank":2)");
    });
}

TEST_F(SocialTest, WhoHasManyFriendsAsksAboutAllOfThemAtOnce) {
    As("ann", [&](Player& ann) {
        Try(ann, "profile publish Ann", "ok");
        Try(ann, "leaderboards score week 50", "ok");
    });
    As("ben", [&](Player& ben) {
        string friends;
        for (int i = 0; i < 200; ++i)
            friends += " 00000000-0000-0000-0000-" + std::to_string(100'000'000'000 + i);
        Try(ben, "profile fetch-public" + friends + " {ann}", R"("Name":"Ann")");
        Try(ben, "leaderboards entities week" + friends + " {ann}", R"("score":50)");
    });
}

TEST(LeaderboardCacheTest, AnswersAreRememberedForHalfADay) {
    using namespace Leaderboards;
    Engine::Journal::Instance().SetEcho(false);
    const TestFolder folder;
    Engine::Runtime runtime{{Engine::Clock::Source::Hand, {}, folder.path / "store"}};
    const std::filesystem::path path = folder.path / "cache.json";
    PlatformMetrics metrics(runtime.clock, {});
    const auto open = [&] { return LeaderboardCache(FilePersistency(path), metrics, {}); };
    const auto after = [&](int hours) {
        runtime.clock.SetUtcNow(runtime.clock.UtcNow() + std::chrono::hours(hours));
    };
    const Question top{"TopNMembers", "week", {"10"}}, around{"MembersAroundMember", "week", {"10", "5"}};

    open();
    EXPECT_FALSE(std::filesystem::exists(path)) << "a start that changes nothing writes nothing";
    folder.Write(path, "{\"12\":");
    open().Remember(top, {{"ann", 3, 1}});
    after(3);
    open().Remember(around, {{"ben", 2, 2}});
    after(9);
    EXPECT_EQ(open().Find(top)->front().id, "ann");
    EXPECT_FALSE(open().Find({"MembersAroundMember", "week", {"5", "10"}}))
        << "another question, alike by key";
    after(1);
    LeaderboardCache cache = open();
    EXPECT_FALSE(cache.Find(top));
    EXPECT_EQ(cache.Find(around)->front().id, "ben");
    after(20);
    EXPECT_TRUE(cache.Find(around)) << "as long as the game runs";
}

TEST_F(SocialTest, PlayersBecomeFriends) {
    string link;
    As("ann", [&](Player& ann) {
        Try(ann, "friends list", R"("friends":\[\],"outgoingInvites":\[\],"incomingInvites":\[\])");
        Try(ann, "friends invite {ann}", "bad request");
        Try(ann, "friends invite nobody", "not found");
        Try(ann, "friends accept nobody", "not found");
        std::smatch found;
        const string made = ann.Service("friends link");
        ASSERT_TRUE(std::regex_search(made, found, std::regex("https://[^\"]+"))) << made;
        link = found[0];
    });
    As("ben", [&](Player& ben) {
        Try(ben, "friends invite {ann}", "ok");
        Try(ben, "friends cancel {ann}", "ok");
        Try(ben, "friends cancel {ann}", "not found");
        Try(ben, "friends invite {ann}", "ok");
        Try(ben, "friends list", R"("outgoingInvites":\[\{"accountId":"{ann}"\}\])");
    });
    As("ann", [&](Player& ann) {
        Try(ann, "friends list", R"("incomingInvites":\[\{"accountId":"{ben}"\}\])");
        Try(ann, "friends reject {ben}", "ok");
        Try(ann, "friends accept {ben}", "not found");
        Try(ann, "friends invite {ben}", "ok");
    });
    As("ben", [&](Player& ben) {
        Try(ben, "friends accept {ann}", R"("firstTime":true)");
        Try(ben, "friends invite {ann}", "bad request");
    });
    As("cem", [&](Player& cem) {
        Try(cem, "deep-link open " + link, "friendsinvitetoken");
        cem.RunUntil([&] { return cem.Service("friends list").find(ids["ann"]) != string::npos; });
    });
    As("ann", [&](Player& ann) {
        Try(ann, "friends list", R"("friends":.*"{ben}".*"outgoingInvites":\[\])");
        Try(ann, "friends list", R"("friends":.*"{cem}".*"outgoingInvites":\[\])");
    });
}

// As another service than ours may answer.
using FriendsAnswerTest = PlatformTest;
TEST_F(FriendsAnswerTest, AnOddEntryCostsNobodyTheirFriends) {
    string page;
    answer = [&](const string&) { return Answer("200 OK", page); };
    const auto platform = VuderazPlatformBuilder({"loopride"}).Build();
    auto& networking = platform->Get<IPlatformNetworking>();
    DeepLink::DeepLinkService links({}, networking, platform->Get<PlatformIdentification>(),
                                    platform->Get<PlatformLogger>());
    const Friends::FriendsService friends(ServiceClient(networking, PlatformServiceHosts::FriendsHost), links,
                                          /*analytics=*/nullptr, {});
    const auto list = [&] {
        const auto asking = friends.ListAllRelationships("");
        RunUntil([&] { return asking.IsDone(); });
        return ToJson(*asking.Get());
    };
    const string nobody = R"("outgoingInvites":[],"incomingInvites":[],"nextCursor":"")";
    EXPECT_EQ(list(), R"({"friends":[],)" + nobody + '}');
    page = R"({"friends":[{"accountId":"ben"},null,7,{"accountId":"cat"}]})";
    const string read = list();
    for (const char* account : {R"("accountId":"ben")", R"("accountId":"")", R"("accountId":"cat")"})
        EXPECT_NE(read.find(account), string::npos) << read;
}

TEST_F(FriendsAnswerTest, ALinkIsFollowedHoweverLongItsServiceIsAway) {
    answer = [&](const string&) {
        return requests < 8 ? Answer("503 Unavailable", "")
                            : Answer("200 OK", R"({"deep_link":{"action_id":"invite"}})");
    };
    const auto platform = VuderazPlatformBuilder({"loopride"}).Build();
    DeepLink::DeepLinkService links({{"links.example"}}, platform->Get<IPlatformNetworking>(),
                                    platform->Get<PlatformIdentification>(), platform->Get<PlatformLogger>());
    string wanted;
    links.OnDeepLink.Subscribe([&](const DeepLink::DeepLink& link) { wanted = link.actionId; });
    links.OpenLink("https://links.example/a");
    RunUntil([&] { return !wanted.empty(); });
    EXPECT_EQ(wanted, "invite");
}

TEST_F(SocialTest, AClanMadeAfterAnotherBeginsWithoutItsMembers) {
    As("ann", [&](Player& ann) {
        const auto& clans = ann.platform->Get<Clans::ClansCenter>();
        const auto asking = clans.CreateClan({.id = "old",
                                              .name = "Bears",
                                              .region = "Mars",
                                              .membershipCount = 7,
                                              .ownerId = "ben",
                                              .ownerName = "Ben",
                                              .roster = {{.memberId = "ben"}}});
        ann.RunUntil([&] { return asking.IsDone(); });
        Clans::Clan made = *asking.Get();
        EXPECT_EQ(std::exchange(made.id, "").size(), 36U);
        const Clans::Clan expected{.name = "Bears",
                                   .region = "Mars",
                                   .maxMembers = clans.Config().maxMembers,
                                   .ownerId = ids["ann"]};
        EXPECT_EQ(ToJson(made), ToJson(expected));
    });
}

TEST_F(SocialTest, ClansTakePlayersInAndHaveTheirRanks) {
    As("ann", [&](Player& ann) {
        Try(ann, "clans search", "InvalidInputData: a search term was not provided to find a clan");
        Try(ann, "clans get nothing", "ClanNotFound: clan was not found");
        Try(ann, "clans leave nothing", "MembershipNotFound|ClanNotFound");
        Try(ann, "clans memberships nobody", "UserNotFound: player was not found");
        const string made = ann.Service("clans create Private Blue Bears");
        std::smatch found;
        ASSERT_TRUE(std::regex_search(made, found, std::regex("\"id\":\"([-0-9a-f]{36})\""))) << made;
        ids["bears"] = found[1];
        Try(ann, "clans create Public Red Bears", "MaxClansReached");
        Try(ann, "clans update {bears} Private Grey Bears", "ok");
        Try(ann, "clans memberships {ann}", R"("clanName":"Grey Bears")");
    });
    As("ben", [&](Player& ben) {
        Try(ben, "clans search bears", R"("clanId":"{bears}","clanName":"Grey Bears","membershipCount":1)");
        Try(ben, "clans recommend", R"("clanId":"{bears}")");
        Try(ben, "clans recommend Mars", R"("result":\[\])");
        Try(ben, "clans update {bears} Public My Bears", "Forbidden: player doesn't own clan");
        Try(ben, "clans join {bears} Member Let me in", "PendingApproval");
        Try(ben, "clans approve {bears} {ben}", "Forbidden: cannot approve membership for player");
        Try(ben, "clans player-requests {ben}", R"("clanId":"{bears}","message":"Let me in")");
    });
    As("ann", [&](Player& ann) {
        Try(ann, "clans requests {bears}", R"("message":"Let me in","memberId":"{ben}")");
        Try(ann, "clans approve {bears} {ben}", "ok");
        Try(ann, "clans deny {bears} {ben}", "AlreadyProcessed");
        Try(ann, "clans demote {bears} {ben}", "MinLevelReached");
        Try(ann, "clans promote {bears} {ben}", "ok");
        Try(ann, "clans promote {bears} {ben}", "ok");
        Try(ann, "clans promote {bears} {ben}", "MaxLevelReached");
        Try(ann, "clans demote {bears} {ben}", "ok");
        Try(ann, "clans get {bears}",
            R"("roster":\[.*"Owner","memberId":"{ann}".*"membershipLevel":2.*"Elder","memberId":"{ben}")");
    });
    As("cem", [&](Player& cem) {
        Try(cem, "clans join {bears} Member Me too", "PendingApproval");
        Try(cem, "clans remove {bears} {ben}", "Forbidden: cannot delete membership for player");
    });
    As("ben", [&](Player& ben) {
        Try(ben, "clans memberships {ben}", R"("clanId":"{bears}".*"membershipLevel":"Elder")");
        Try(ben, "clans deny {bears} {cem}", "ok");
        Try(ben, "clans transfer {bears} {ben}", "Forbidden");
    });
    As("ann", [&](Player& ann) {
        Try(ann, "clans transfer {bears} {ben}", "ok");
        Try(ann, "clans remove {bears} {ben}", "MembershipNotFound");
        Try(ann, "clans leave {bears}", "ok");
    });
    As("ben", [&](Player& ben) {
        ben.RunUntil([&] { return ben.platform->Get<Clans::ClansCenter>().IsInitialized(); });
        Try(ben, "clans initialize", "InitializationAlreadyTriggered");
        Try(ben, "clans rules", R"("maxClansPerPlayer":1)");
        Try(ben, "clans owned", R"("clanId":"{bears}")");
        Try(ben, "clans standing {bears}", R"("isMember":true,"isOwner":true)");
        Try(ben, "clans standing other", R"("isMember":false,"isOwner":false,"level":"")");
        Try(ben, "clans get {bears}", R"("membershipCount":1.*"ownerId":"{ben}")");
        string events;
        ben.platform->Get<Analytics::Analytics>().eventSent.Subscribe(
            [&](const string& name, const TextMap& parameters) {
                if (!name.starts_with("Clans:")) return;
                events += name + ' ';
                if (const string* error = parameters.Find("error")) events += *error + ' ';
            });
        Try(ben, "clans leave {bears}", "ok");
        Try(ben, "clans leave {bears}", "ClanNotFound");
        EXPECT_EQ(events,
                  "Clans:MemberLeftClanSucceeded Clans:ClanOwnershipTransferredSucceeded "
                  "Clans:MemberLeftClanFailed Error ClanNotFound: clan was not found ");
        Try(ben, "clans get {bears}", "ClanNotFound");
    });
}

TEST(ClansPlayerTest, AllThatTheServiceToldIsKnown) {
    const string told =
        R"({"publicID":"ann","name":"Ann","metadata":{"level":"7"},)"
        R"("clans":{"owned":[],"approved":[],"banned":[{"publicID":"b","name":"Bears"}],)"
        R"("denied":[{"publicID":"d","name":"Ducks"}],"pendingApplications":[{"publicID":"a","name":"Ants"}],)"
        R"("pendingInvites":[{"publicID":"i","name":"Ibises"}]},"memberships":[]})";
    const Clans::ClansPlayer player(*FromJson<Clans::PlayerAnswer>(told));
    EXPECT_EQ(ToJson(player.Record()), told);
}

TEST(ClanErrorTest, TheServicesWordsTellWhatWentWrong) {
    const auto judge = [](int status, const string& body) {
        return Engine::Describe(Clans::JudgeClanAnswer(
            {.rawData = body, .statusCode = status, .error = NetworkResponseError{"ProtocolError"}}));
    };
    const struct {
        int status;
        const char *body, *error;
    } cases[] = {
        {401, "{}", "Forbidden: Unauthorized request to Clans service"},
        {400, R"({"reason":"Clan was not found"})", "InvalidInputData: Clan was not found"},
        {404, R"({"reason":"Clan was not found"})", "ClanNotFound: Clan was not found"},
        {404, R"({"reason":"player was not found, clan was not found"})",
         "UserNotFound: player was not found, clan was not found"},
        {500, R"({"reason":"Text index required"})", "AppNotFound: Text index required"},
        {503, R"({"reason":"Text index required"})", "ServerError: Text index required"},
        {409, "{}", "ServerError: Unknown reason"},
    };
    for (const auto& [status, body, error] : cases) EXPECT_EQ(judge(status, body), error) << status << body;
    EXPECT_EQ(
        Engine::Describe(Clans::JudgeClanAnswer({.rawData = R"({"success":false})", .statusCode = 200})),
        "ServerError: An unknown error happened when making a request");
}

}  // namespace
}  // namespace Vuderaz::Platform
