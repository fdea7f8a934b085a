#include "game/account/AccountDialogs.h"

#include "engine/async/Waits.h"
#include "engine/scene/World.h"
#include "game/friends/Friends.h"
#include "game/park/HomeSequence.h"
#include "game/park/profile/Profile.h"
#include "game/platform/GamePlatform.h"
#include "game/server/ServerWrapper.h"
#include "game/state/AnalyticsHandler.h"
#include "game/state/ProfilePictures.h"
#include "game/state/Stored.h"
#include "game/state/ThisPlayer.h"
#include "game/ui/GenericPopupWithText.h"
#include "game/ui/GenericToast.h"
#include "game/ui/LoadingWheel.h"
#include "localization/Localizer.h"
#include "platform/accounts/providers/LoginController.h"
#include "platform/core/logging/PlatformLogger.h"

namespace Game {

namespace {

using Vuderaz::Localization::Localizer;
using Vuderaz::Platform::Account::AccountLinkError;
using Vuderaz::Platform::Account::LoginController;

constexpr auto network = ProviderType::Facebook;

// What players read of a way to sign in, and the event that tells of it.
struct WayIn {
    const char *connected, *failed, *event;
};

WayIn TextsOf(ProviderType provider) {
    return provider == ProviderType::SignInWithApple
               ? WayIn{"apple_success_connect", "apple_failed_connect", "AppleConnected"}
               : WayIn{"signed_in", "facebook_failed_connect", "FacebookConnected"};
}

// Never kept: a deleted account takes its platform along.
LoginController& Controller() { return GamePlatform::Current().Services().Get<LoginController>(); }

void LogFailure(const char* problem, ProviderType provider, const Engine::Exception& reason) {
    GamePlatform::Current()
        .Services()
        .Get<Vuderaz::Platform::PlatformLogger>()
        .WithField("provider", std::string(Vuderaz::Platform::Account::ProviderTypes::NameOf(provider)))
        .LogError(reason, problem);
}

void Tell(const char* title, const char* text,
          const std::vector<GenericPopupWithText::Choice>& choices = {}) {
    GenericPopupWithText::Tell(Localizer::Localize(title), Localizer::Localize(text), choices);
}

// But not while the player is still asked who they are there.
Engine::Task<> ShowWheelDuring(Engine::Task<Engine::Result<>> signingIn, ProviderType provider) {
    while (Controller().IsWaitingLoginResponse(provider)) co_await Engine::NextFrame();
    LoadingWheel::ShowDuring(signingIn);
}

// The device remembers who has signed in before it is known which park that leads to.
Stored<bool> IsSigningIn() { return Stored<bool>("isLinkingAccount"); }

Engine::Task<> Recover(ProviderType provider) {
    if (provider == network) IsSigningIn().Set(true);
    const auto recovering = Controller().RecoverAccountFromProvider(provider);
    ShowWheelDuring(recovering, provider);
    const Engine::Result<> recovered = co_await recovering;
    if (recovered) {
        GamePlatform::Current().ReloadGameAfterAccountRecovery();
    } else {
        IsSigningIn().Set(false);
        Controller().Logout(provider);
        LogFailure("Failed to recover player account", provider, recovered.error());
        Tell("sign_in_failed", "fail_recover_account");
    }
}

// Twice, as what was built here is lost.
void AskToRecover(ProviderType provider) {
    const auto askAgain = [provider] {
        Tell("are_you_sure", "recovering_your_old_progress",
             {{.text = Localizer::Localize("cancel"), .isGrave = true},
              {.text = Localizer::Localize("yes_continue"), .onClick = [provider] { Recover(provider); }}});
    };
    Tell("attention", "account_already_linked",
         {{.text = Localizer::Localize("yes_replace"), .onClick = askAgain}});
}

// With the account, and for all whom the player meets.
Engine::Task<Engine::Result<>> LinkEverywhere(ProviderType provider, bool isRewarded) {
    const Engine::Result<> associated = co_await Controller().AssociateAccountWithProvider(provider);
    if (!associated || provider != network) co_return associated;
    const Engine::Result<std::string> name = co_await Controller().FindName(provider);
    const auto telling =
        Profile::Instance().Link(Controller().UserId(provider), name ? *name : "", isRewarded);
    const Engine::Result<> told = co_await telling;
    if (told) MeetNetworkFriends();
    co_return told;
}

Engine::Task<> Link(ProviderType provider, bool isRewarded) {
    if (provider == network) IsSigningIn().Set(true);
    const auto linking = LinkEverywhere(provider, isRewarded);
    ShowWheelDuring(linking, provider);
    const Engine::Result<> linked = co_await linking;
    // The title may be leaving, and would take along what is asked there.
    while (Engine::World::Current().IsChangingScenes()) co_await Engine::NextFrame(ThisPlayer::Leaves());
    IsSigningIn().Set(false);
    if (linked) {
        AnalyticsHandler::Instance().SendPlayerEvent(TextsOf(provider).event, {});
        GenericToast::Show(Localizer::Localize(TextsOf(provider).connected));
        co_return;
    }
    // An account is linked wholly or not at all.
    Controller().Logout(provider);
    const auto* error = Engine::ErrorAs<AccountLinkError>(linked.error());
    if (error && error->kind == AccountLinkError::Kind::ProviderAlreadyAssociatedWithAnotherAccount) {
        AskToRecover(provider);
    } else {
        LogFailure("Failed to associate player.", provider, linked.error());
        Tell("sign_in_failed", TextsOf(provider).failed);
    }
}

Engine::Task<> DeleteAccount() {
    const auto deleting = GamePlatform::Current().DeleteAccount();
    LoadingWheel::ShowDuring(deleting);
    const Engine::Result<> deleted = co_await deleting;
    // The game begins anew, or nothing has happened.
    if (deleted) co_return;
    co_await UntilHomeStays();
    Tell("error_title", "error_message");
}

}  // namespace

bool IsSignedIn(ProviderType with) { return Controller().IsLogged(with); }

Engine::Task<> SignIn(bool isRewarded, ProviderType with) { return Link(with, isRewarded); }

Engine::Task<> MeetNetworkFriends() {
    if (!IsSignedIn()) co_return;
    const Engine::Result<std::vector<std::string>> found = co_await Controller().FindFriends(network);
    if (!found) co_return;
    co_await Friends::Instance().Meet(*found);
}

void FinishSignIn(bool isRewarded) {
    if (IsSigningIn().Get() && IsSignedIn()) Link(network, isRewarded);
}

void GiveUpSignIn() {
    Controller().Logout(network);
    Profile& profile = Profile::Instance();
    profile.facebookId.clear();
    if (profile.picture.Get() == ProfilePictures::linked) profile.Save(profile.name.Get(), 0).Ignore();
    Tell("sign_in_failed", TextsOf(network).failed);
}

void AskToSignOut() {
    Tell("sign_out_question", "sign_out_keeps_park",
         {{.text = Localizer::Localize("yes"),
           .onClick = [] { Controller().Logout(network); },
           .isGrave = true}});
}

void AskToDeleteAccount() {
    constexpr const char* warningColor = "#C8322F";
    GenericPopupWithText::Tell(
        Localizer::Localize("delete_account_title"),
        Localizer::Localize("delete_account_message", warningColor),
        {{.text = Localizer::Localize("delete"), .onClick = [] { DeleteAccount(); }, .isGrave = true},
         {.text = Localizer::Localize("cancel")}});
}

}  // namespace Game
