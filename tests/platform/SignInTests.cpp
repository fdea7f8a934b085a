/*
 * Follows players who link their accounts to outside sign-in providers, lose them and find them
 * again on other devices. Most tests put the provider's answer into the controller's local, under
 * its type, and then ask LoginController to associate or recover, reading either the account id or
 * the kind of error. Several Plays over one folder stand for several devices that share the same
 * servers. The last tests leave the servers out and look at single parts: how the social network
 * starts, a dialog that is given up, and the typed address.
 */
#include "platform/accounts/providers/Facebook.h"
#include "platform/accounts/providers/LoginController.h"
#include "platform/analytics/AnalyticsOptions.h"
#include "platform/core/device/TrackingTransparency.h"
#include "platform/core/events/PlatformApplicationEvents.h"
#include "platform/core/telemetry/PlatformTelemetry.h"
#include "tests/platform/Play.h"

namespace Vuderaz::Platform::Account {
namespace {

using std::string;
using Kind = AccountLinkError::Kind;
constexpr ProviderType facebook = ProviderType::Facebook;

// The result must have failed with an AccountLinkError, because what ErrorAs finds is dereferenced
// at once.
Kind KindOf(const Result<>& result) { return Engine::ErrorAs<AccountLinkError>(result.error())->kind; }

TEST(SignInTest, APlayerFindsTheirAccountAgainOnANewDevice) {
    const TestFolder folder;
    string ann;
    {
        // Each device has a block of its own, so its game and servers are gone before the next
        // ones start over the same backend folder.
        Play run(folder.path, "ann");
        EXPECT_EQ(run.SignIn(), "");
        ann = run.PlayerId();
        auto& controller = run.platform->Get<LoginController>();
        // An answer is a user, or no user and the reason why. This one stands for a player who
        // closes the dialog.
        controller.local[facebook] = {{}, "Login process was cancelled"};
        EXPECT_EQ(KindOf(run.Await(controller.AssociateAccountWithProvider(facebook))),
                  Kind::LoginWithProviderFailed);
        controller.local[facebook] = {"ann"};
        EXPECT_TRUE(run.Await(controller.AssociateAccountWithProvider(facebook)));
        EXPECT_EQ(*run.Await(controller.LoadAssociatedProviders()), std::vector{facebook});
        // Somebody else has her device for a while, and she has it back.
        for (const char* user : {"abe", "ann"}) {
            // A login that succeeded is logged out before local names another user; the cancelled
            // one above needed no such thing. Linking abe as well doesn't take ann's link away, so
            // both users lead to this account from now on.
            controller.Logout(facebook);
            controller.local[facebook] = {user};
            EXPECT_TRUE(run.Await(controller.AssociateAccountWithProvider(facebook))) << user;
        }
    }
    {
        Play run(folder.path, "elsewhere");
        EXPECT_EQ(run.SignIn(), "");
        // A new device begins with an account of its own, which makes the change to ann's account
        // further down visible.
        EXPECT_NE(run.PlayerId(), ann);
        auto& controller = run.platform->Get<LoginController>();
        controller.local[facebook] = {"nobody"};
        EXPECT_EQ(KindOf(run.Await(controller.RecoverAccountFromProvider(facebook))), Kind::NoAccountFound);
        controller.Logout(facebook);
        controller.local[facebook] = {"ann"};
        // Linking doesn't move a login that belongs to another account. It fails and names that
        // account, and the login stays good for the recovery that follows, without a second
        // logout.
        const Result<> linked = run.Await(controller.AssociateAccountWithProvider(facebook));
        EXPECT_EQ(KindOf(linked), Kind::ProviderAlreadyAssociatedWithAnotherAccount);
        EXPECT_EQ(Engine::ErrorAs<AccountLinkError>(linked.error())->alreadyAssociatedAccountId, ann);
        const auto recovered = run.Await(controller.RecoverAccountFromProvider(facebook));
        EXPECT_TRUE(recovered) << Engine::Describe(recovered.error());
        EXPECT_EQ(run.PlayerId(), ann);
        EXPECT_TRUE(controller.IsLogged(facebook));
    }
    // Both devices play on with it.
    for (const char* device : {"ann", "elsewhere"}) {
        // Nothing is put into local here: each device has to know the account from what it stored.
        // For "elsewhere" that is the recovered account and not the one it began with.
        Play run(folder.path, device);
        EXPECT_EQ(run.SignIn(), "");
        EXPECT_EQ(run.PlayerId(), ann);
    }
    // It may as well be the other one's park: nobody loses the way there because of who signs in after them.
    Play run(folder.path, "abe");
    EXPECT_EQ(run.SignIn(), "");
    auto& controller = run.platform->Get<LoginController>();
    // Abe borrowed ann's device above, and his login was linked to her account then. On a device
    // of his own it therefore leads there.
    controller.local[facebook] = {"abe"};
    EXPECT_TRUE(run.Await(controller.RecoverAccountFromProvider(facebook)));
    EXPECT_EQ(run.PlayerId(), ann);
}

TEST(SignInTest, WhatComesOfItIsCountedAndTold) {
    const TestFolder folder;
    Play run(folder.path, "ann", [](VuderazPlatformBuilder& builder) { builder.WithAnalytics({"game"}); });
    EXPECT_EQ(run.SignIn(), "");
    auto& controller = run.platform->Get<LoginController>();
    auto& metrics = run.platform->Get<PlatformTelemetry>().Metrics();
    // Takes the metrics that are new since the last call and strings together the error codes of
    // those whose names end in _failures. One cancelled login gives "400 ". A code appears once
    // for each data point, however high that point has counted.
    const auto counted = [&] {
        string codes;
        for (const Engine::Json& metric : metrics.TakeNew()) {
            if (!metric["name"].get<string>().ends_with("_failures")) continue;
            for (const Engine::Json& point : metric["sum"]["dataPoints"]) {
                for (const Engine::Json& tag : point["attributes"]) {
                    if (tag["key"] == "error_code") codes += tag["value"]["stringValue"].get<string>() + ' ';
                }
            }
        }
        return codes;
    };
    // Throws away what signing in has left, so that the next call tells of the cancelled login
    // alone.
    counted();

    controller.local[facebook] = {{}, "Login process was cancelled"};
    run.Await(controller.AssociateAccountWithProvider(facebook)).Ignore();
    EXPECT_EQ(counted(), "400 ");
    controller.local[facebook] = {"ann"};
    run.Await(controller.RecoverAccountFromProvider(facebook)).Ignore();
    // Nobody has linked this user yet, so there is no account to recover: another failure, with
    // another code.
    EXPECT_EQ(counted(), "1003 ");

    // Empties the journal, so the words sought below must come from the linking itself.
    Engine::Journal::Instance().TakeNew();
    EXPECT_TRUE(run.Await(controller.AssociateAccountWithProvider(facebook)));
    string told;
    for (const auto& entry : Engine::Journal::Instance().TakeNew()) told += entry.text + '\n';
    for (const char* part : {"ChangeAccountId", "sessionLengthInSeconds", "isEphemeralAccountIdDiscard"})
        EXPECT_NE(told.find(part), string::npos) << told;
}

TEST(SignInTest, EachProviderAnswersForWhatItCanDo) {
    for (const char* name : {"appleid", "SignInWithApple", "SIGNINWITHAPPLE"})
        EXPECT_EQ(ProviderTypes::From(name), ProviderType::SignInWithApple);
    EXPECT_FALSE(ProviderTypes::From("nobody"));

    const TestFolder folder;
    Play run(folder.path, "ann");
    auto& controller = run.platform->Get<LoginController>();
    // Gives an empty string for success and the description of the error otherwise, so that both
    // can be compared as text.
    const auto fault = [&](Engine::Task<Result<>> asking) {
        const Result<> answer = run.Await(std::move(asking));
        return answer ? string() : Engine::Describe(answer.error());
    };
    // Without an account both calls fail before any provider is asked, which the line about
    // IsLogged confirms.
    EXPECT_TRUE(fault(controller.AssociateAccountWithProvider(facebook)).starts_with("Player not authent"));
    EXPECT_TRUE(fault(controller.DisassociateAccountFromProvider(facebook)).starts_with("Player not authen"));
    EXPECT_FALSE(controller.IsLogged(facebook)) << "nobody was asked";
    ASSERT_EQ(run.SignIn(), "");

    for (const ProviderType type : {ProviderType::GameCenter, ProviderType::SignInWithApple}) {
        EXPECT_FALSE(controller.IsProviderEnabled(type));
        EXPECT_EQ(fault(controller.AssociateAccountWithProvider(type)),
                  string(ProviderTypes::NameOf(type)) +
                      ": Failed to log in. Login not available for the current platform");
        EXPECT_EQ(fault(controller.DisassociateAccountFromProvider(type)),
                  string(ProviderTypes::NameOf(type)) + " not available for current platform.");
    }
    EXPECT_EQ(fault(controller.AssociateAccountWithProvider(ProviderType::DeviceId)), "");
    // Linked as Test, this login is listed as Facebook below.
    controller.local[ProviderType::Test] = {"100000000000001"};
    EXPECT_EQ(fault(controller.AssociateAccountWithProvider(ProviderType::Test)), "");
    // Vectors are compared with their order: Facebook comes first although DeviceId was linked
    // before it.
    EXPECT_EQ(*run.Await(controller.LoadAssociatedProviders()),
              (std::vector{facebook, ProviderType::DeviceId}));
    EXPECT_FALSE(controller.IsWaitingLoginResponse(facebook));
}

TEST(SignInTest, TheSocialNetworkIsStartedOnceForAllWhoNeedIt) {
    const TestFolder folder;
    Play run(folder.path, "ann",
             [](VuderazPlatformBuilder& builder) { builder.WithLoggerOptions({PlatformLogLevel::Debug}); });
    auto& tracking = run.platform->Get<TrackingTransparency>();
    // What is logged about advertisers depends on the tracking status, so it must be settled
    // before the network starts.
    run.RunUntil([&] { return tracking.Status() != TrackingTransparencyStatus::Pending; });
    Engine::Journal::Instance().TakeNew();
    // A network of the test's own, which shares the events, the tracking and the logger of the
    // platform.
    Facebook network(run.platform->Get<PlatformApplicationEvents>(), tracking,
                     run.platform->Get<PlatformLogger>());
    string told;
    network.Init([&] { told += "first "; }, [&](bool isShown) { told += isShown ? "shown " : "hidden "; });
    network.Init([&] { told += "second "; });
    // Nobody is called back from within the first Init calls. The next frame calls both in the
    // order they asked, and once the network is ready, a late one is called at once.
    EXPECT_EQ(told, "");
    run.runtime.RunFrame();
    network.Init([&] { told += "late "; });
    // Of the three who asked, just the first gave a handler for this, so "hidden" is told once.
    network.ShowGame(false);
    EXPECT_EQ(told, "first second late hidden ");
    network.LogIn(Facebook::readPermissions);
    network.Dispose();

    string log;
    // Keeps the first line of each entry. Where there is no line break, find gives npos and substr
    // takes the whole text.
    for (const auto& entry : Engine::Journal::Instance().TakeNew())
        log += entry.text.substr(0, entry.text.find('\n')) + '\n';
    // Sought as one piece, so these five lines must follow each other in this order with nothing
    // in between.
    EXPECT_NE(
        log.find("[Facebook] Started\n[Facebook] Ready, and told that the game has begun\n"
                 "[Facebook] Advertisers may not track the player\n[Facebook] The game is hidden\n"
                 "[Facebook] Asked to sign the player in, and for public_profile, email, user_friends\n"),
        string::npos)
        << log;
}

TEST(SignInTest, NobodyIsWaitedForWhoCantAnswerAnyMore) {
    const TestFolder folder;
    Engine::Completion<LoginProvider::Answer> dialog;
    // The dialog's task is the provider's only source of an answer here, so the test decides if
    // one ever comes.
    LoginProvider provider(FilePersistency(folder.path / "player.json"), [&] { return dialog.Task(); });
    const auto signingIn = provider.Login();
    EXPECT_TRUE(provider.IsWaitingLoginResponse());
    // Replaces the completion before it has answered. The login that waits for it is cancelled at
    // once, without a frame being run, and the provider is free again.
    dialog = {};
    EXPECT_TRUE(signingIn.IsCancelled());
    EXPECT_FALSE(provider.IsWaitingLoginResponse());
}

// It believes whatever is typed.
TEST(SignInTest, ThePlayersOfTheRealGameNeverSignInWithATypedAddress) {
    for (const auto environment : {PlatformEnvironment::Production, PlatformEnvironment::Development}) {
        // A bare runtime is enough, as no server is needed for a login that fails this early.
        Engine::Runtime runtime{{Engine::Clock::Source::Hand, {LOOPRIDE_SOURCE "/content"}}};
        const auto platform =
            VuderazPlatformBuilder(
                {.projectId = "loopride", .environment = environment, .shouldSkipAuthentication = true})
                .Build();
        auto& controller = platform->Get<LoginController>();
        bool isAsked = false;
        // Returns no address without waiting for anything, so the recovery is done by the time the
        // call returns and no frame has to run.
        controller.askForEmail = [&]() -> Engine::Task<std::optional<string>> {
            isAsked = true;
            co_return std::nullopt;
        };
        const auto signingIn = controller.RecoverAccountFromProvider(ProviderType::Dummy);
        ASSERT_TRUE(signingIn.IsDone());
        EXPECT_EQ(KindOf(signingIn.Get()), Kind::LoginWithProviderFailed);
        // The error is the same in both environments, so it can't tell them apart. What differs is
        // whether the question was put: in Development it is, in Production it isn't.
        EXPECT_EQ(isAsked, environment != PlatformEnvironment::Production);
    }
}

}  // namespace
}  // namespace Vuderaz::Platform::Account
