#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Toggle.h"
#include "game/scenes/Popup.h"
#include "localization/LocalizedText.h"

namespace Game {

// The settings at home. Besides the switches that levels have too, it leads to all that concerns the player's
// account.
class ParkSettingsPopup : public Popup {
public:
    static auto Fields() {
        using Self = ParkSettingsPopup;
        return Popup::Fields() + Engine::Members<&Self::playerId, &Self::version, &Self::notifications,
                                                 &Self::notificationSwitch, &Self::accountParts,
                                                 &Self::signInText, &Self::world>();
    }
    static auto Operations() {
        using Self = ParkSettingsPopup;
        return Popup::Operations() +
               Engine::Members<&Self::CopyPlayerId, &Self::SwitchNotifications, &Self::SignInOrOut,
                               &Self::AskToDeleteAccount, &Self::OpenHelp>();
    }

    void CopyPlayerId();
    void SwitchNotifications();
    void SignInOrOut();
    void AskToDeleteAccount();
    void OpenHelp();

    void WhenCreated() override;
    // The device's own settings and the account change while this is open.
    void EveryFrame() override;

private:
    Engine::Handle<Vuderaz::Localization::LocalizedText> playerId, version, signInText;
    Engine::Handle<Engine::Label> world;  // of servers, for whoever helps the player
    Engine::Handle<Engine::SceneObject> notifications;
    Engine::Handle<Engine::Toggle> notificationSwitch;
    // Seen only by who has an account.
    std::vector<Engine::Handle<Engine::SceneObject>> accountParts;
};

}  // namespace Game
