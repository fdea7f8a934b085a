#include "game/settings/ParkSettingsPopup.h"

#include "engine/core/Journal.h"
#include "engine/frame/Outside.h"
#include "game/account/AccountDialogs.h"
#include "game/platform/GamePlatform.h"
#include "game/server/GameInitializer.h"
#include "game/state/GlobalManager.h"
#include "game/support/CustomerSupportHandler.h"
#include "game/ui/GenericPopupWithText.h"
#include "game/ui/GenericToast.h"
#include "game/ui/LoadingWheel.h"
#include "localization/Localizer.h"
#include "platform/core/VuderazPlatform.h"
#include "platform/core/device/BuildInfo.h"
#include "platform/notifications/NotificationCenter.h"

namespace Game {

using Vuderaz::Localization::Localizer;
using Vuderaz::Platform::AuthorizationStatus;
using Vuderaz::Platform::NotificationCenter;

namespace {

NotificationCenter* Notifications() {
    return GamePlatform::Exists() ? GamePlatform::Current().Services().Find<NotificationCenter>() : nullptr;
}

}  // namespace

void ParkSettingsPopup::WhenCreated() {
    Popup::WhenCreated();
    const auto build = Vuderaz::Platform::BuildInfo::Load();
    version->SetTokens(build.appVersion, build.buildNumber);
    playerId->SetTokens(GlobalManager::Instance().playerId);
    notifications->SetActive(Notifications() != nullptr);
    const bool hasAccount = GamePlatform::Exists() && GameInitializer::Instance().HaveMet();
    for (const auto& part : accountParts) part->SetActive(hasAccount);
    if (hasAccount)
        world->SetText(GamePlatform::Current().Environment().metagameStack +
                       " - levelConfig: " + GlobalManager::Instance().levelMoves.Version());
    EveryFrame();
}

void ParkSettingsPopup::EveryFrame() {
    if (const NotificationCenter* center = Notifications())
        notificationSwitch->Show(LocalNotifications::NotificationsEnabled(*center));
    const std::string key = GamePlatform::Exists() && IsSignedIn() ? "sign_out" : "sign_in";
    if (signInText->Key() != key) signInText->SetText(key);
}

void ParkSettingsPopup::CopyPlayerId() {
    Engine::Outside::Current().Copy(GlobalManager::Instance().playerId);
    GenericToast::Show(Localizer::Localize("copied"));
}

void ParkSettingsPopup::SwitchNotifications() {
    NotificationCenter& center = *Notifications();
    Stored<int>& setting = GlobalManager::Instance().playerData.notificationsSetting;
    switch (center.Authorization()) {
        case AuthorizationStatus::NotDetermined: center.RequestAuthorization(); break;
        case AuthorizationStatus::Authorized: setting.Set(1 - setting.Get()); break;
        case AuthorizationStatus::Denied:
            GenericPopupWithText::Tell(Localizer::Localize("enable_notifications"),
                                       Localizer::Localize("please_turn_on_notifications"),
                                       {{.text = Localizer::Localize("continue"),
                                         .onClick = [] { Notifications()->OpenSettings(); }}});
    }
}

void ParkSettingsPopup::SignInOrOut() {
    if (IsSignedIn()) return AskToSignOut();
    SignIn();
}

void ParkSettingsPopup::AskToDeleteAccount() { Game::AskToDeleteAccount(); }

namespace {

Engine::Task<> ShowHelp() {
    const Engine::Task<bool> opening = Rivoze::Support::CustomerSupportHandler::Instance().ShowHelpCenter();
    // Nobody presses anything else meanwhile.
    co_await LoadingWheel::ShowDuring(opening);
    try {
        if (opening.Get()) co_return;
    } catch (const std::exception& error) {
        Engine::LogWarning(error.what());
    }
    GenericPopupWithText::Tell(Localizer::Localize("help"), Localizer::Localize("error_message"),
                               {{.text = Localizer::Localize("ok")}});
}

}  // namespace

void ParkSettingsPopup::OpenHelp() { ShowHelp(); }

}  // namespace Game
