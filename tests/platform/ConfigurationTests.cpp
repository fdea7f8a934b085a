/*
 * Drives the fetching, caching, copying and parsing of configurations, remote config and A/B tests
 * against a scripted server. A test sets `status` and `body` for the next reply, and Fetch turns
 * the outcome into one line that names the source, so an answer from the service can be told from
 * one out of the disk cache. Several tests rebuild the platform midway to change the player, the
 * game version or the plugged-in parts. `requests` shows whether the server was asked at all.
 */
#include "engine/storage/Files.h"
#include "platform/accounts/PlatformAccountManager.h"
#include "platform/analytics/AnalyticsOptions.h"
#include "platform/configuration/ABTestOptions.h"
#include "platform/configuration/ConfigurationCopies.h"
#include "platform/configuration/ConfigurationManager.h"
#include "platform/configuration/RemoteConfig.h"
#include "platform/configuration/RemoteConfigOptions.h"
#include "platform/configuration/TestSerializers.h"
#include "platform/core/TextHash.h"
#include "platform/core/VuderazPlatformBuilder.h"
#include "tests/platform/PlatformTest.h"

namespace Vuderaz::Platform::Configuration {
namespace {

using std::string;

class ConfigurationTest : public PlatformTest {
protected:
    // The server has it, too, as a request that nobody waits for any more may outlast the test.
    struct Reply {
        // The second scope is named like the parent folder, which NoNameLeadsOutOfTheCache makes
        // use of.
        string status = "200 OK", body = R"({"configurations":{"client":{"text":"Über"},"..":{}}})";
    };

    // The base class is built before any member, so the reply has to arrive as a parameter. The
    // handler holds its own share of it and doesn't touch the fixture.
    explicit ConfigurationTest(const std::shared_ptr<Reply>& reply = std::make_shared<Reply>())
        : PlatformTest([reply](const string&) { return Answer(reply->status, reply->body); }),
          status(reply->status),
          body(reply->body) {
        Start("1.2");
    }

    // With a single attempt, a failing reply reaches the test without retries, and with no fetch
    // at the start `requests` counts just what a test asks for. Files in the runtime's folder
    // outlive the rebuild, so a new version meets the old cache.
    void Start(const string& gameVersion) {
        platform.reset();
        platform = VuderazPlatformBuilder({.projectId = "loopride",
                                           .gameVersion = gameVersion,
                                           .playerAccountId = "2f1b8c44-5a0e-4c1d-9a57-0d7c1be3f6a2",
                                           .shouldSkipAuthentication = true})
                       .WithNetworkingOptions({.exponentialBackoffMaxAttempts = 1})
                       .WithConfiguration({.disableFetchOnInit = true})
                       .Build();
    }

    // Authentication is skipped and no account id is given, so there is no player. The returned
    // reference ends with the next reset of `platform`.
    RemoteConfig& RemoteConfigOfNobody() {
        platform.reset();
        platform = VuderazPlatformBuilder({.projectId = "loopride", .shouldSkipAuthentication = true})
                       .WithAnalytics({"loopride"})
                       .WithRemoteConfig({})
                       .Build();
        return platform->Get<RemoteConfig>();
    }

    // "lives=Remote", or what went wrong.
    string Fetch(std::vector<string> scopes, float timeout = std::numeric_limits<float>::infinity()) {
        // The default timeout is infinite, so a fetch ends by an answer or a failure unless the
        // test sets a limit.
        const auto fetching = platform->Get<ConfigurationManager>().FetchScopes(std::move(scopes), {timeout});
        RunUntil([&] { return fetching.IsDone(); });
        const auto found = fetching.Get();
        if (!found) return Engine::Describe(found.error());
        string text;
        for (const auto& [name, scope] : found.value())
            text += name + '=' + string(Engine::NameOf(scope.configSource)) + scope.rawScope->dump() + ' ';
        return text;
    }

    // Both refer into the shared Reply, so assigning to them changes what the server says next.
    string &status, &body;
    std::unique_ptr<VuderazPlatform> platform;
};

TEST_F(ConfigurationTest, TheGameBringsCopiesOfThoseThatWereChosen) {
    // "../x" would be written outside the target folder, and no case below expects a file for it.
    body = R"({"configurations":{"client":{"lives":5},"secret":{},"../x":{}}})";
    const std::filesystem::path folder = runtime.files.PathOf("copies");
    const string client = "Configuration/FallbackConfigs/staging/client.json",
                 secret = "Configuration/FallbackConfigs/staging/secret.json";
    // Both lists name "secret", so the filter alone decides: the allow list writes just that one,
    // the deny list all but that one. "none" means no filter rather than no files, and the case of
    // the names doesn't matter.
    const struct {
        string filter;
        std::vector<string> written;
    } cases[]{{"All", {client, secret}},
              {"none", {client, secret}},
              {"Allowlist", {secret}},
              {"DenyList", {client}}};
    for (const auto& [filter, written] : cases) {
        const auto copying = CopyConfigurations(platform->Get<IPlatformNetworking>(),
                                                {{"staging"}, filter, {"secret"}, {"secret"}}, folder);
        RunUntil([&] { return copying.IsDone(); });
        // Files of earlier cases stay in the folder, so the returned list is compared and not the
        // folder's content.
        EXPECT_EQ(*copying.Get(), written);
    }
    EXPECT_EQ(Engine::ParseJson(*Engine::ReadWholeFile(folder / client))["lives"], 5);

    const auto read = [](const char* text) {
        return Engine::ReadAs<ConfigurationManagerSettings>(Engine::ParseJson(text));
    };
    EXPECT_EQ(read("{}").Folder(), "Configuration/FallbackConfigs");
    // What follows "Resources/" is kept, and a path without such a folder is refused when Folder()
    // is called, not when it is read.
    EXPECT_EQ(read(R"({"configsFolderPath":"Game/Resources/Copies/Here"})").Folder(), "Copies/Here");
    EXPECT_THROW(read(R"({"configsFolderPath":"Copies/Here"})").Folder(), std::invalid_argument);
}

TEST_F(ConfigurationTest, AGamesOwnParametersStandBesideTheUsualOnes) {
    RemoteConfig& config = RemoteConfigOfNobody();
    config.AddCustomParameters({{"segment", "old"}, {"region", "XX"}});
    // A second call adds to the first: "segment" is replaced and "region" stays.
    config.AddCustomParameters({{"segment", "new"}});
    string names;
    // Values are printed just for "segment" and "XX", as the others depend on the machine. "region
    // region=XX" is therefore the platform's own region followed by the game's, since an equal
    // name doesn't replace the usual one.
    for (const auto& [name, value] : config.QueryParameters())
        names += name + (value == "XX" || name == "segment" ? '=' + value : "") + ' ';
    EXPECT_TRUE(names.starts_with("region region=XX language ")) << names;
    EXPECT_TRUE(names.ends_with("project_environment segment=new ")) << names;
}

TEST_F(ConfigurationTest, WhileNobodyIsSignedInEachTryEndsAfterAWhile) {
    RemoteConfig& config = RemoteConfigOfNobody();
    int failed = 0;
    config.DownloadFailed.Subscribe([&](const string&) { ++failed; });
    for (int tries = 1; tries < 3; ++tries) {
        runtime.RunFor(60);
        EXPECT_EQ(failed, tries);
        // Starts the next try at once, so after the loop's second round a third one is under way.
        config.ForceUpdate();
    }
    // The third try is dropped with its platform and must not report a failure, which keeps the
    // count at 2.
    platform.reset();
    runtime.RunFor(60);
    EXPECT_EQ(failed, 2);
}

TEST_F(ConfigurationTest, EachPlayerIsAskedAboutOnce) {
    std::atomic<int> asked = 0;
    answer = [&](const string& request) {
        // Adds one for a config request and nothing for the others, such as the sign-in.
        asked += request.starts_with("GET /config");
        return Answer("200 OK", R"({"account":{"id":"ann","securityToken":"x"}})");
    };
    platform.reset();
    platform = VuderazPlatformBuilder({"loopride"}).WithAnalytics({"game"}).WithRemoteConfig({}).Build();
    int fetched = 0;
    platform->Get<RemoteConfig>().DownloadFinished.Subscribe([&] { ++fetched; });
    auto& accounts = platform->Get<Account::PlatformAccountManager>();
    // Signs in again without restarting the platform. For the same player this must not lead to
    // another download; after TakeOver has put "ben" in place it must.
    const auto signInAnew = [&] {
        accounts.Doubt();
        accounts.CreateOrAuthenticate();
        runtime.RunFor(1);
        RunUntil([&] { return accounts.Status() == Account::AuthenticationStatus::Authenticated; });
    };
    RunUntil([&] { return fetched == 1; });
    signInAnew();
    EXPECT_EQ(asked, 1);
    accounts.TakeOver({"loopride:production", "ben", "y"});
    signInAnew();
    RunUntil([&] { return fetched == 2; });
    // The platform belongs to the fixture and would outlive `asked` and `fetched`, which its
    // callbacks refer to.
    platform.reset();
}

// Hands the platform its own source of tests, its own store and two report callbacks, then checks
// that one Update() reaches all of them.
TEST_F(ConfigurationTest, AGameMayBringItsOwnTestsMemoryAndReports) {
    struct OwnTests : IConfig {
        ABTestConfig Get() const override { return config; }
        void AddCustomParameters(const TextMap& parameters, bool) override { told = parameters; }
        ABTestConfig config{{{"rides", "b", 3, "running", true}}, {"segment", "s7"}};
        TextMap told;
    };
    struct OwnMemory : ITestSerializer {
        void Save(const Tests& tests) override { kept = tests; }
        Tests Load() override { return kept; }
        void Clear() override { kept.clear(); }
        Tests kept;
    };
    // Shared ownership lets the test look into both objects after the options were moved into the
    // builder.
    const auto tests = std::make_shared<OwnTests>();
    const auto memory = std::make_shared<OwnMemory>();
    string reports;
    ABTestOptions options{tests, memory};
    // Both callbacks append to one string, so the comparison below also fixes their order: the
    // attribution event first, then the tracking request. "rides" and "s7" run together as
    // "ridess7".
    options.customLogger = [&](const string& event, const TextMap& parameters) {
        reports += event + ' ' + *parameters.Find("name") + *parameters.Find("segment") + ' ';
    };
    options.customSegXpTrackingCallback = [&](const string& path, const string& body) {
        reports += path + body;
    };
    platform.reset();
    platform = VuderazPlatformBuilder({.projectId = "loopride", .shouldSkipAuthentication = true})
                   .WithAnalytics({"loopride"})
                   .WithRemoteConfig({})
                   .WithABTest(std::move(options))
                   .Build();
    tests->Update();
    EXPECT_EQ(memory->kept.size(), 1u);
    // The running test becomes a parameter named after it, with the 3 from its entry as the value.
    EXPECT_EQ(*tests->told.Find("abt[rides]"), "3");
    EXPECT_EQ(reports,
              "ABTestAttribution ridess7 /api/v1/experiments/trackings"
              R"({"tracking_id":"s7","experiment_slugs":["rides"]})");
}

TEST_F(ConfigurationTest, WhatTheServiceSentIsThereWhenItIsGone) {
    EXPECT_EQ(Fetch({"client"}), "client=Remote{\"text\":\"Über\"} ");
    // The path contains environment and account id, so players don't read each other's copies.
    const std::filesystem::path stored =
        runtime.files.PathOf("configuration-data/production/2f1b8c44-5a0e-4c1d-9a57-0d7c1be3f6a2/client");
    // The file may appear later than the answer. Without this wait the next fetch could find no
    // copy to fall back on.
    RunUntil([&] { return std::filesystem::exists(stored); });

    status = "503 Service Unavailable";
    body =
        R"({"code":14,"message":"closed","details":[{"@type":"x/google.rpc.RequestInfo","requestId":"r"}]})";
    EXPECT_EQ(Fetch({"client"}), "client=DiskCache{\"text\":\"Über\"} ");
    // "other" was never fetched, so nothing is on disk either. The message must name both causes:
    // the service's refusal with its details, and the missing file.
    const string missing = Fetch({"other"});
    EXPECT_NE(
        missing.find("closed. Code=Unavailable (14)\nDetails:\n\nx/google.rpc.RequestInfo:\nRequestID = r"),
        string::npos)
        << missing;
    EXPECT_NE(missing.find("[FileNotFound:'"), string::npos) << missing;

    // Another version of the game may not understand it.
    Start("1.3");
    EXPECT_NE(Fetch({"client"}).find("[GameVersionDoesNotMatch:'"), string::npos);
    // A copy from 1.2 is not just passed over by 1.3 but deleted as well.
    EXPECT_FALSE(std::filesystem::exists(stored));
}

TEST(TestSerializerTest, ListsOfTestsAreKnownByTheirHash) {
    // Fixed numbers pin the algorithm down, which std::hash with its freedom between
    // implementations couldn't meet.
    EXPECT_EQ(CalculateTestsHash({}), 371857150);
    EXPECT_EQ(HashOf("abc"), 1099313834);
    const ABTestTest a{.name = "a", .version = 3}, b{.name = "b"};
    // The same tests in another order must count as the same list.
    EXPECT_EQ(CalculateTestsHash({a, b}), CalculateTestsHash({b, a}));
}

// A type that contains itself, so that parsing is tested at more than one depth. Fields() names
// the members the reader fills in, and a vector of the unfinished type is allowed since C++17.
struct Ride {
    string name;
    std::vector<Ride> parts;
    static auto Fields() { return Engine::Members<&Ride::name, &Ride::parts>(); }
};

TEST(ConfigScopeTest, NamesAreReadWhateverTheirCase) {
    const auto text = Engine::ParseJson(R"({"Name":"Wheel","PARTS":[{"NAME":"Cabin"}]})");
    const auto ride = ConfigScope{"rides", std::make_shared<const Engine::Json>(text)}.Parse<Ride>();
    ASSERT_TRUE(ride);
    EXPECT_EQ(ride->name + ride->parts.at(0).name, "WheelCabin");
}

TEST_F(ConfigurationTest, WithoutANameNobodyIsAsked) {
    const auto fetching = platform->Get<ConfigurationManager>().FetchScopes({}, ConfigSource::Remote);
    // The task is already done without a single frame having run, as an empty list is refused
    // before anything is sent.
    EXPECT_NE(Engine::Describe(fetching.Get().error()).find("[InvalidScopeArgument:'"), string::npos);
    EXPECT_EQ(requests, 0);
}

TEST_F(ConfigurationTest, WithoutANetworkNobodyIsAsked) {
    // The preference decides what the platform takes for its network. It is read anew for each
    // fetch, so the change below works without a rebuild.
    runtime.preferences.Set("Device.Network", "None");
    EXPECT_NE(Fetch({"client"}).find("[InternetNotReachable:'"), string::npos);
    EXPECT_EQ(requests, 0);
    runtime.preferences.Set("Device.Network", "Mobile Network");
    EXPECT_EQ(Fetch({"client"}), "client=Remote{\"text\":\"Über\"} ");
}

TEST_F(ConfigurationTest, NoNameLeadsOutOfTheCache) {
    EXPECT_EQ(Fetch({".."}), "..=Remote{} ");
    // With the service failing, a cached copy would now be returned. The error shows that ".." was
    // delivered once but never stored.
    status = "404 Not Found";
    runtime.RunFor(0.1);
    EXPECT_NE(Fetch({".."}).find("DirectoryNotFound"), string::npos);
    // The count is taken before the short fetch, so that the wait at the end can tell when its
    // request has reached the server.
    const int answered = requests;
    EXPECT_NE(Fetch({"client"}, 0.01F).find("[TimeoutException:'"), string::npos);
    // The answer comes all the same, and mustn't find the test gone.
    RunUntil([&] { return requests > answered; });
}

}  // namespace
}  // namespace Vuderaz::Platform::Configuration
