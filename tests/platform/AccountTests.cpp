/*
 * Plays the account service for a real platform and checks what the player keeps through refusals,
 * damaged files, a full disk and changes of account. A test sets the function that answers
 * requests, builds the platform and runs frames until the outcome is told. Building again stands
 * for starting the game again, since the stored files stay in the test's folder between two
 * builds. The requests the server saw, the log and the files are then checked, also for tokens
 * that must not be readable there.
 */
#include <chrono>
#include <filesystem>

#include "engine/data/Json.h"
#include "platform/accounts/PlatformAccountManager.h"
#include "platform/accounts/PlatformIdentification.h"
#include "platform/accounts/PlatformPlayer.h"
#include "platform/accounts/providers/LoginController.h"
#include "platform/core/VuderazPlatformBuilder.h"
#include "platform/core/device/TrackingTransparency.h"
#include "tests/platform/PlatformTest.h"
#include "tests/support/FullDisk.h"

namespace Vuderaz::Platform {
namespace {

namespace fs = std::filesystem;
using Account::AuthenticationStatus;
using Account::PlatformAccountManager;
using std::string;

// The raw JSON in the test of earlier versions spells this identifier out again, so the two have
// to be changed together.
constexpr const char* aUuid = "2f1b8c44-5a0e-4c1d-9a57-0d7c1be3f6a2";
constexpr const char* anotherUuid = "00000000-5a0e-4c1d-9a57-0d7c1be3f6a2";

// A platform whose authentication service is played by the test.
class AccountTest : public PlatformTest {
protected:
    AccountTest() : PlatformTest(Created) {}

    // Takes the body after the blank line of the request and gives the proposed id back, so the
    // account gets the identifier that the player already had. The token is a word that is easy to
    // search for in logs and files.
    static string Created(const string& request) {
        const Engine::Json body = Engine::ParseJson(request.substr(request.find("\r\n\r\n") + 4));
        const Engine::Json account{{"id", body.value("id", "")}, {"securityToken", "top-secret"}};
        return Answer("200 OK", Engine::Json{{"account", account}}.dump());
    }
    // Gives the same answer to whatever it is asked: an account other than the player's own.
    static string FoundElsewhere(const string&) {
        return Answer("200 OK",
                      R"({"account":{"id":")" + string(anotherUuid) + R"(","securityToken":"found"}})");
    }

    void Build() {
        // The old platform has to go before the new one is built. With the assignment alone, both
        // would live for a while and work on the same files.
        platform.reset();
        platform = VuderazPlatformBuilder({"loopride"})
                       .WithLoggerOptions({PlatformLogLevel::Trace})
                       .WithAuthenticationResultHandler(
                           [this](VuderazPlatform&, const PlatformAuthenticationResult& result) {
                               outcomes += result.error ? result.error->message + '\n' : "signed in\n";
                           })
                       .Build();
    }
    // What its authentication ended with.
    string BuildAndWait() {
        outcomes.clear();
        Build();
        // While Build runs, the platform pointer is still null, so a handler called from inside it
        // would find no platform there.
        EXPECT_EQ(outcomes, "") << "it was told inside the build";
        RunUntil([&] { return !outcomes.empty(); });
        return outcomes;
    }

    // The reference belongs to the present platform and ends with the next build, which is why it
    // is fetched anew instead of being kept.
    PlatformAccountManager& Accounts() { return platform->Get<PlatformAccountManager>(); }
    string PlayerId() { return platform->Get<PlatformPlayer>().AccountId(); }
    fs::path Stored(const string& file) const { return fs::path("store/Production-Data") / file; }

    string outcomes;
    std::unique_ptr<VuderazPlatform> platform;
};

TEST_F(AccountTest, TheFirstStartCreatesAnAccountAndLaterOnesSignInWithIt) {
    string seen;
    answer = [&](const string& request) {
        seen = request;
        return Created(request);
    };
    EXPECT_EQ(BuildAndWait(), "signed in\n");
    EXPECT_TRUE(seen.starts_with("POST /accounts HTTP")) << seen;
    const string id = PlayerId();
    // The text is compared as it is sent, so the order of the fields counts too. The id in the
    // request must be the one the player has afterwards.
    EXPECT_NE(seen.find(R"({"tenantId":"loopride:production","id":")" + id + R"(","accountData":{"fiu":")"),
              string::npos)
        << seen;
    EXPECT_EQ(Accounts().Account()->securityToken, "top-secret");
    EXPECT_TRUE(platform->Get<PlatformIdentification>().IsFirstSession());
    const string device = platform->Get<PlatformIdentification>().DeviceId();

    // No frame runs between the call and the check: whoever is signed in already gets the answer
    // before the call returns.
    bool isToldAtOnce = false;
    Accounts().CreateOrAuthenticate([&](const auto& result) { isToldAtOnce = !result.error; });
    EXPECT_TRUE(isToldAtOnce);

    // For signing in, the status 200 is enough. The body isn't even JSON, so the test would fail
    // if it were parsed.
    answer = [&](const string& request) {
        seen = request;
        return Answer("200 OK", "nobody reads this");
    };
    EXPECT_EQ(BuildAndWait(), "signed in\n");
    EXPECT_TRUE(seen.starts_with("POST /accounts:authenticate HTTP")) << seen;
    EXPECT_NE(seen.find(R"("accountId":")" + id + R"(","securityToken":"top-secret")"), string::npos) << seen;
    EXPECT_EQ(platform->Get<PlatformIdentification>().SessionCount(), 2);
    EXPECT_EQ(platform->Get<PlatformIdentification>().DeviceId(), device);

    // The build sets the log level to Trace, so this search covers detailed lines as well. The
    // walk below does the same for each file the two starts have left.
    EXPECT_EQ(TakeLog().find("top-secret"), string::npos);
    for (const auto& entry : fs::recursive_directory_iterator(folder.path)) {
        if (entry.is_regular_file()) {
            EXPECT_EQ(folder.Read(entry.path()).find("top-secret"), string::npos) << entry.path();
        }
    }
}

// As the first versions of the game left it.
TEST_F(AccountTest, ATokenThatLiesOpenIsSealedAtTheNextStart) {
    ASSERT_EQ(BuildAndWait(), "signed in\n");
    const string files[]{"platform_account_manager.json", "player_data.json"};
    for (const string& name : files) {
        string text = folder.Read(Stored(name));
        const std::size_t from = text.find("sealed:");
        ASSERT_NE(from, string::npos) << name;
        // Replaces the value from "sealed:" up to its closing quote, so the JSON stays valid and
        // now holds the token in plain letters.
        text.replace(from, text.find('"', from) - from, "top-secret");
        folder.Write(Stored(name), text);
    }
    string seen;
    answer = [&](const string& request) {
        seen = request;
        return Answer("200 OK", "{}");
    };
    EXPECT_EQ(BuildAndWait(), "signed in\n");
    // That the request contains the token shows that the open value was read and used, and not
    // thrown away for a new account.
    EXPECT_NE(seen.find("top-secret"), string::npos);
    for (const string& name : files)
        EXPECT_EQ(folder.Read(Stored(name)).find("top-secret"), string::npos) << name;
}

TEST_F(AccountTest, WhatTheServiceRefusesIsToldOnceAndTriedAgainLater) {
    struct Case {
        string answer, error;
    };
    // The bracket holds the HTTP status, or 0 if no valid answer came. The fourth answer promises
    // 900 bytes and breaks off after five, so its status is known although the connection failed.
    // The last two arrive whole but hold no account.
    const Case cases[]{
        {Answer("403 No", "{}"), "ProtocolError (403)\n"},
        {Answer("500 Oh", "{}"), "ProtocolError (500)\n"},
        {"no http\r\n\r\n", "ConnectionError (0)\n"},
        {"HTTP/1.1 200 OK\r\nContent-Length: 900\r\n\r\n{\"acc", "ConnectionError (200)\n"},
        {Answer("200 OK", "<html>"),
         "Failed to deserialize server response. Account was not persisted. (500)\n"},
        {Answer("200 OK", "{}"), "Failed to deserialize server response. Account was not persisted. (500)\n"},
    };
    for (const Case& expected : cases) {
        answer = [&](const string&) { return expected.answer; };
        // The count starts anew for each row, because one start may ask only once, however it was
        // refused.
        requests = 0;
        string told = BuildAndWait();
        // A message without a bracket is given one before its line break, so that all rows can be
        // compared in the same form. The number in such a row therefore comes from here.
        if (told.find('(') == told.npos) told.insert(told.size() - 1, " (500)");
        EXPECT_EQ(told, expected.error);
        EXPECT_EQ(requests, 1) << expected.error;
        EXPECT_EQ(Accounts().Status(), AuthenticationStatus::Unauthenticated);
        EXPECT_FALSE(fs::exists(folder.path / Stored("platform_account_manager.json")));
    }
    const string id = PlayerId();
    // After the other refusals the identifier stays and can be tried again. 409 means that it is
    // taken, so trying again with it could not succeed and a new one is made.
    answer = [](const string&) { return Answer("409 Taken", "{}"); };
    BuildAndWait();
    EXPECT_NE(PlayerId(), id) << "it is somebody else's";

    answer = Created;
    EXPECT_EQ(BuildAndWait(), "signed in\n");
    // Now there is an account on the disk. A refused sign-in must leave it there, or the player
    // would lose it through a fault of the service.
    answer = [](const string&) { return Answer("401 Who", "{}"); };
    EXPECT_EQ(BuildAndWait(), "ProtocolError (401)\n");
    EXPECT_TRUE(fs::exists(folder.path / Stored("platform_account_manager.json")));
}

// Other servers may still know the player by their token.
TEST_F(AccountTest, AnAccountThatTheServiceHasLostIsMadeOnceMoreWithItsToken) {
    ASSERT_EQ(BuildAndWait(), "signed in\n");
    const string id = PlayerId();
    answer = [](const string&) { return Answer("404 Never heard of", "{}"); };
    EXPECT_EQ(BuildAndWait(), "ProtocolError (404)\n");
    string seen;
    answer = [&](const string& request) {
        seen = request;
        return Created(request);
    };
    // The 404 alone creates nothing; the account is made again only on this call. It sends the
    // known token to an address of its own, and the identifier stays the same.
    Accounts().CreateAgain();
    RunUntil([&] { return Accounts().Status() == AuthenticationStatus::Authenticated; });
    EXPECT_TRUE(seen.starts_with("POST /accounts:restore HTTP")) << seen;
    EXPECT_NE(seen.find(R"("securityToken":"top-secret")"), string::npos) << seen;
    EXPECT_EQ(PlayerId(), id);
}

TEST_F(AccountTest, WhoFindsAnotherAccountWhileTheyAreSignedInPlaysWithThatOne) {
    ASSERT_EQ(BuildAndWait(), "signed in\n");
    answer = [](const string&) { return Answer("200 OK", "{}"); };
    // The order matters: the sign-in has to be under way when the other account takes over, and
    // someone who counts as signed in would be answered at once. The late answer must not bring
    // the former account back.
    Accounts().Doubt();
    bool isSignedIn = false;
    Accounts().CreateOrAuthenticate([&](const auto& result) { isSignedIn = !result.error; });
    Accounts().TakeOver({"loopride:production", anotherUuid, "found"});
    RunUntil([&] { return isSignedIn; });
    EXPECT_EQ(PlayerId(), anotherUuid);
    EXPECT_EQ(Accounts().Account()->securityToken, "found");
}

TEST_F(AccountTest, WhoSignsOutMeanwhileIsNeitherLinkedNorGetsAnotherAccount) {
    ASSERT_EQ(BuildAndWait(), "signed in\n");
    auto& controller = platform->Get<Account::LoginController>();
    const string own = PlayerId();
    // Linking and recovering must behave alike here, so pointers to both methods go through the
    // same steps.
    for (const auto signIn : {&Account::LoginController::AssociateAccountWithProvider,
                              &Account::LoginController::RecoverAccountFromProvider}) {
        answer = FoundElsewhere;
        requests = 0;
        const auto signingIn = (controller.*signIn)(Account::ProviderType::Facebook);
        // No frame has run since the sign-in began, so the player is gone before the answer to the
        // first request can be handled. The count of one shows that nothing more is asked after
        // that.
        controller.Logout(Account::ProviderType::Facebook);
        RunUntil([&] { return signingIn.IsDone(); });
        EXPECT_EQ(Engine::Describe(signingIn.Get().error()), "Facebook: User not logged in.");
        EXPECT_EQ(requests, 1);
        EXPECT_EQ(PlayerId(), own);
    }

    // The second part signs out at the latest moment, when the service has been asked for the
    // account itself. The server answers on another thread, hence the atomics.
    std::atomic<bool> isLastQuestion = false, hasSignedOut = false;
    answer = [&](const string& request) {
        if (request.starts_with("GET /accounts/")) {
            isLastQuestion = true;
            // Blocks while the value is false and so holds the answer back until the test has
            // signed out. If the value is already true, it returns at once and no notification is
            // missed.
            hasSignedOut.wait(false);
        }
        return FoundElsewhere(request);
    };
    const auto recovering = controller.RecoverAccountFromProvider(Account::ProviderType::Facebook);
    RunUntil([&] { return isLastQuestion.load(); });
    controller.Logout(Account::ProviderType::Facebook);
    hasSignedOut = true;
    hasSignedOut.notify_all();
    RunUntil([&] { return recovering.IsDone(); });
    EXPECT_EQ(PlayerId(), own);
}

// The game begins anew then. What it has stored until that moment is the former player's.
TEST_F(AccountTest, WhoGoesBackToAnEarlierAccountHasItOnceAllIsDone) {
    ASSERT_EQ(BuildAndWait(), "signed in\n");
    const string own = PlayerId();
    answer = FoundElsewhere;
    const auto recovering =
        platform->Get<Account::LoginController>().RecoverAccountFromProvider(Account::ProviderType::Facebook);
    // The condition is checked again and again while frames run, so this also catches an
    // identifier that changes too early. It has to change together with the end of the recovery.
    RunUntil([&] {
        EXPECT_EQ(PlayerId(), recovering.IsDone() ? anotherUuid : own);
        return recovering.IsDone();
    });
}

TEST_F(AccountTest, AnAccountsProvidersAreKnownByEitherOfTheirNames) {
    using Account::ProviderType;
    ASSERT_EQ(BuildAndWait(), "signed in\n");
    auto& controller = platform->Get<Account::LoginController>();
    // Signs a player in at the provider by hand, under the same user id that the service names
    // below.
    controller.local[ProviderType::Facebook] = {"ann"};
    answer = [&](const string& request) {
        // A 404 here means that no account is linked to this provider user yet, so the linking can
        // go on. Other requests get the list of providers.
        if (request.starts_with("GET /providers/")) return Answer("404 None", "{}");
        return Answer("200 OK", R"({"providers":[{"providerName":"Facebook","providerUserId":"ann"},)"
                                R"({"providerName":"SignInWithApple","providerUserId":"x"}]})");
    };
    const auto linking = controller.AssociateAccountWithProvider(ProviderType::Facebook);
    RunUntil([&] { return linking.IsDone(); });
    const auto loading = controller.LoadAssociatedProviders();
    RunUntil([&] { return loading.IsDone(); });
    // Comparing vectors checks the order as well as the names.
    EXPECT_EQ(*loading.Get(), (std::vector{ProviderType::Facebook, ProviderType::SignInWithApple}));
    EXPECT_TRUE(controller.IsLogged(ProviderType::Facebook));
}

TEST_F(AccountTest, AServerThatNobodyVouchesForIsNotTold) {
    const TestServer stranger([](TestServer::Peer&, const string&) { ADD_FAILURE() << "it was asked"; });
    // Trust now goes to the stranger's certificate, so the fixture's server can't prove who it is.
    // The connection has to break before a request is sent: its count stays 0, and the stranger
    // isn't asked either.
    runtime.web.TrustAuthority(stranger.Certificate());
    const string error = BuildAndWait();
    EXPECT_EQ(error, "ConnectionError (0)\n");
    EXPECT_EQ(requests, 0);
}

TEST_F(AccountTest, FiftyFailuresLeaveNothingBehind) {
    // Linux keeps one folder per thread of the process here, so counting the entries counts the
    // threads.
    const auto threads = [] {
        return std::distance(fs::directory_iterator("/proc/self/task"), fs::directory_iterator());
    };
    answer = [](const string&) { return Answer("500 Oh", "{}"); };
    // One round goes before the count, so that threads which start with the first use and then
    // stay belong to the usual number.
    BuildAndWait();
    platform.reset();
    const auto usual = threads();
    for (int i = 0; i < 50; ++i) {
        // Half of them go while they still wait for their answer.
        i % 2 == 0 ? (void)BuildAndWait() : Build();
        runtime.RunFor(0.1);
    }
    platform.reset();
    // Ten minutes of game time give a repetition that was left waiting the chance to show itself.
    runtime.RunFor(600);
    RunUntil([&] { return threads() <= usual; });
    // One request from the round before the count and at most one from each of the fifty builds
    // make 51. Those that were dropped early may not have asked at all.
    EXPECT_LE(requests, 51) << "each asks once, and never when it is gone";
}

// Whatever ended the game in between, each file is the old or the new one; and a disk may cut them anywhere.
TEST_F(AccountTest, ADamagedFileCostsNobodyTheirAccount) {
    ASSERT_EQ(BuildAndWait(), "signed in\n");
    const string id = PlayerId();
    platform.reset();
    // Authentication is skipped, so the identifier can come only from what is on the disk, and not
    // from the service.
    const auto build = [&] {
        platform.reset();
        platform =
            VuderazPlatformBuilder({.projectId = "loopride", .shouldSkipAuthentication = true}).Build();
    };
    for (const string name :
         {"platform_account_manager.json", "player_data.json", "platform_identification.json"}) {
        const string whole = folder.Read(Stored(name));
        ASSERT_FALSE(whole.empty()) << name;
        // Cuts the file at every seventh length, beginning with an empty one and ending short of
        // the whole, so the damage falls into names, values and brackets alike.
        for (std::size_t length = 0; length < whole.size(); length += 7) {
            folder.Write(Stored(name), whole.substr(0, length));
            // Empties the log before each build, so that the check below sees only what was told
            // since the last cut.
            TakeLog();
            build();
            EXPECT_EQ(PlayerId(), id) << name << " was cut at " << length;
        }
        answer = [&](const string& request) {
            // Not only the identifier but also the token must have survived, whichever of the
            // three files was cut.
            EXPECT_NE(request.find("top-secret"), string::npos) << name;
            return Answer("200 OK", "{}");
        };
        bool isSignedIn = false;
        Accounts().CreateOrAuthenticate([&](const auto& result) { isSignedIn = !result.error; });
        RunUntil([&] { return isSignedIn; });
        const string log = TakeLog();
        const std::size_t told = log.find("is damaged and was put aside");
        EXPECT_NE(told, string::npos) << name;
        // The search goes on 20 characters after the first find, so it doesn't find the same
        // message again.
        EXPECT_EQ(log.find("is damaged", told + 20), string::npos) << "it was told twice:\n" << log;
    }
}

TEST_F(AccountTest, AFullDiskKeepsNobodyFromPlaying) {
    string id;
    {
        // The disk is full as long as this object lives. Signing in must succeed all the same,
        // with each of the three files reporting its failure in the log.
        const FullDisk full;
        EXPECT_EQ(BuildAndWait(), "signed in\n");
        id = PlayerId();
        const string log = TakeLog();
        for (const char* line : {"[Player] Failed to save data due to IO error: ",
                                 "[Identification] Failed to save data due to IO error: ",
                                 "[AccountManager] Failed to save player account data due to IO error: "}) {
            EXPECT_NE(log.find(line), string::npos) << line;
        }
        EXPECT_TRUE(Accounts().Account());
    }
    // What could not be kept begins anew; what is kept from then on stays.
    EXPECT_EQ(BuildAndWait(), "signed in\n");
    // Nothing of the first start could be written, so the next one knows no identifier and makes
    // another.
    EXPECT_NE(PlayerId(), id);
    id = PlayerId();
    EXPECT_EQ(BuildAndWait(), "signed in\n");
    EXPECT_EQ(PlayerId(), id);

    platform.reset();
    // The platform is gone by now, so it can't write its files once more after they are removed.
    fs::remove_all(folder.path / "store");
    {
        const FullDisk full;
        EXPECT_EQ(BuildAndWait(), "signed in\n");
        EXPECT_NE(PlayerId(), id);
        id = PlayerId();
    }
    // The disk has room again, but the platform from before still lives and gets two seconds to
    // save what it couldn't. This must come before the next build, which destroys it.
    runtime.RunFor(2);
    EXPECT_EQ(BuildAndWait(), "signed in\n");
    EXPECT_EQ(PlayerId(), id) << "there was room again in time";
}

TEST_F(AccountTest, PlayersOfEarlierVersionsKeepTheirIdentifier) {
    struct Case {
        // The first two are values of two preference keys, and a null pointer leaves the key
        // unset. The third is the content of player_data.json, which is written only if there is
        // any. Null as the expected value means that a new identifier is made.
        const char *oldest, *older, *file, *expected;
    };
    // The oldest key goes before the older one, and a valid preference before the file. "player 7"
    // is no UUID and is not taken over. In the file, either of the two fields may hold the valid
    // identifier.
    const Case cases[]{
        {aUuid, anotherUuid, "", aUuid},
        {"", aUuid, "", nullptr},
        {nullptr, aUuid, "", aUuid},
        {"player 7", nullptr, "", nullptr},
        {aUuid, nullptr, R"({"accountId":"abc","publicId":"abc"})", aUuid},
        {nullptr, nullptr, R"({"accountId":"abc","publicId":"2f1b8c44-5a0e-4c1d-9a57-0d7c1be3f6a2"})", aUuid},
        {nullptr, nullptr, R"({"accountId":"2f1b8c44-5a0e-4c1d-9a57-0d7c1be3f6a2","publicId":"abc"})", aUuid},
    };
    for (const Case& old : cases) {
        // Files and preferences are both cleared, or a row would find the identifier that the one
        // before it had left.
        fs::remove_all(folder.path / "store/Production-Data");
        runtime.preferences.DeleteAll();
        if (old.oldest) runtime.preferences.Set("Dired.Core.PlayerProfile.PlayerId", old.oldest);
        if (old.older) runtime.preferences.Set("Vuderaz.PlayerProfile.PlayerId", old.older);
        if (*old.file) folder.Write(Stored("player_data.json"), old.file);
        Build();
        // The distance from the first row gives the row's number for the message. This works only
        // because the loop takes the rows by reference.
        const std::size_t at = static_cast<std::size_t>(&old - cases);
        if (old.expected) {
            EXPECT_EQ(PlayerId(), old.expected) << at;
        } else {
            EXPECT_NE(PlayerId(), aUuid) << at;
            // A UUID as text has 32 digits and 4 hyphens, 36 characters.
            EXPECT_EQ(PlayerId().size(), 36) << at;
        }
    }
}

}  // namespace
}  // namespace Vuderaz::Platform
