#pragma once

#include "game/scenes/Popup.h"
#include "game/state/Stored.h"
#include "localization/LocalizedText.h"

namespace Game {

// Asks the player to bring friends along, by a link that they send or by way of the social network.
class FriendsInviteFriendsPopup : public Popup {
public:
    static auto Fields() {
        using Self = FriendsInviteFriendsPopup;
        return Popup::Fields() +
               Engine::Members<&Self::friendsInvitedText, &Self::connectButton, &Self::facebookButton>();
    }
    static auto Operations() {
        using Self = FriendsInviteFriendsPopup;
        return Popup::Operations() +
               Engine::Members<&Self::OnFriendsShareCodePressed, &Self::OnFacebookPressed>();
    }

    void OnFriendsShareCodePressed();
    void OnFacebookPressed();

    void WhenCreated() override;
    void EveryFrame() override;

private:
    // Nobody is left without an answer.
    Engine::Routine Send(bool isToNetwork);

    void ShowWayToNetwork();

    Engine::Handle<Vuderaz::Localization::LocalizedText> friendsInvitedText;
    // The first leads to the sign-in, and gives way to the second once that is done.
    Engine::Handle<Engine::SceneObject> connectButton, facebookButton;
    bool isLinked = false;
    Stored<int> lastLevelShown{"referralInviteLastLevelShown"};
};

}  // namespace Game
