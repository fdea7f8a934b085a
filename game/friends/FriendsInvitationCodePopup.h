#pragma once

#include "engine/ui/InputField.h"
#include "game/scenes/Popup.h"

namespace Game {

// Takes a friend's code. Friends come by links alone, so that it ends in saying so.
// Promised to other programs.
class FriendsInvitationCodePopup : public Popup {
public:
    static auto Fields() {
        return Popup::Fields() + Engine::Members<&FriendsInvitationCodePopup::inputField>();
    }
    static auto Operations() {
        return Popup::Operations() + Engine::Members<&FriendsInvitationCodePopup::OnInviteByCodePressed>();
    }

    void OnInviteByCodePressed();

    void WhenCreated() override;

private:
    Engine::Handle<Engine::InputField> inputField;
};

}  // namespace Game
