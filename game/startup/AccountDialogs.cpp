#include "game/startup/AccountDialogs.h"

#include "game/park/profile/Profile.h"
#include "game/startup/GamePlatform.h"
#include "game/state/AnalyticsHandler.h"
#include "game/ui/GenericPopupWithText.h"
#include "game/ui/GenericToast.h"
#include "game/ui/LoadingWheel.h"
#include "localization/Localizer.h"
#include "platform/accounts/providers/LoginController.h"

namespace Game {

namespace {

using Vuderaz::Localization::Localizer;
using Vuderaz::Platform::Account::AccountLinkError;
using Vuderaz::Platform::Account::LoginController;

constexpr auto provider = Vuderaz::Platform::Account::ProviderType::Facebook;

// Never kept: a deleted account takes its platform along.
LoginController& Controller() { return GamePlatform::Current().Services().Get<LoginController>(); }

void Tell(const char* title, const char* text,
          const std::vector<GenericPopupWithText::Choice>& choices = {}) {
    GenericPopupWithText::Tell(Localizer::Localize(title), Localizer::Localize(text), choices);
}

Engine::Task<> Recover() {
    const auto recovering = Controller().RecoverAccountFromProvider(provider);
    LoadingWheel::ShowDuring(recovering);
    const Engine::Result<> recovered = co_await recovering;
    if (recovered) {
        GamePlatform::Current().ReloadGameAfterAccountRecovery();
    } else {
        Tell("sign_in_failed", "fail_recover_account");
    }
}

// Twice, as what was built here is lost.
void AskToRecover() {
    const auto askAgain = [] {
        Tell("are_you_sure", "recovering_your_old_progress",
             {{.text = Localizer::Localize("cancel"), .isGrave = true},
              {.text = Localizer::Localize("yes_continue"), .onClick = [] { Recover(); }}});
    };
    Tell("attention", "account_already_linked",
         {{.text = Localizer::Localize("yes_replace"), .onClick = askAgain}});
}

// With the account, and for all whom the player meets.
Engine::Task<Engine::Result<>> LinkEverywhere(bool isRewarded) {
    const auto associating = Controller().AssociateAccountWithProvider(provider);
    const Engine::Result<> associated = co_await associating;
    if (!associated) co_return associated;
    const auto telling = Profile::Instance().Link(Controller().UserId(provider), isRewarded);
    co_return co_await telling;
}

Engine::Task<> Link(bool isRewarded) {
    const auto linking = LinkEverywhere(isRewarded);
    LoadingWheel::ShowDuring(linking);
    const Engine::Result<> linked = co_await linking;
    if (linked) {
        AnalyticsHandler::Instance().SendPlayerEvent("FacebookConnected", {});
        GenericToast::Show(Localizer::Localize("signed_in"));
        co_return;
    }
    // An account is linked wholly or not at all.
    Controller().Logout(provider);
    const auto* error = Engine::ErrorAs<AccountLinkError>(linked.error());
    if (error && error->kind == AccountLinkError::Kind::ProviderAlreadyAssociatedWithAnotherAccount) {
        AskToRecover();
    } else {
        Tell("sign_in_failed", "error_message");
    }
}

Engine::Task<> DeleteAccount() {
    const auto deleting = GamePlatform::Current().DeleteAccount();
    LoadingWheel::ShowDuring(deleting);
    const Engine::Result<> deleted = co_await deleting;
    // The game begins anew, or nothing has happened.
    if (!deleted) Tell("error_title", "error_message");
}

}  // namespace

bool IsSignedIn() { return Controller().IsLogged(provider); }

Engine::Task<> SignIn(bool isRewarded) { return Link(isRewarded); }

void AskToSignOut() {
    Tell("sign_out_question", "sign_out_keeps_park",
         {{.text = Localizer::Localize("yes"),
           .onClick = [] { Controller().Logout(provider); },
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
