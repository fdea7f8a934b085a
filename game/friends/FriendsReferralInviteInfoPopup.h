#pragma once

#include "game/friends/FriendsReferralManager.h"
#include "game/scenes/Popup.h"
#include "localization/LocalizedText.h"

namespace Game {

// Tells how friends bring gifts.
class FriendsReferralInviteInfoPopup : public Popup {
public:
    static auto Fields() {
        return Popup::Fields() + Engine::Members<&FriendsReferralInviteInfoPopup::levelText>();
    }

    void WhenCreated() override {
        Popup::WhenCreated();
        levelText->SetTokens(FriendsReferralManager::Instance().Gifts().levelToTriggerReferral);
    }

private:
    Engine::Handle<Vuderaz::Localization::LocalizedText> levelText;
};

}  // namespace Game
