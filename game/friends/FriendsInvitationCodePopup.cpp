#include "game/friends/FriendsInvitationCodePopup.h"

#include <unicode/uchar.h>

#include "engine/core/Journal.h"
#include "game/ui/GenericPopupWithText.h"
#include "localization/Localizer.h"

namespace Game {

void FriendsInvitationCodePopup::WhenCreated() {
    Popup::WhenCreated();
    inputField->onValidateInput = [](char32_t typed) {
        return static_cast<char32_t>(u_toupper(static_cast<UChar32>(typed)));
    };
    onOpened.Subscribe([this] { inputField->Activate(); });
}

void FriendsInvitationCodePopup::OnInviteByCodePressed() {
    using Vuderaz::Localization::Localizer;
    Engine::Log("OnInviteByCodePressed: " + inputField->Text());
    Close();
    GenericPopupWithText::Tell(Localizer::Localize("invite_friends"),
                               Localizer::Localize("friend_code_refused"));
}

}  // namespace Game
