#include "game/friends/FriendsInviteFriendsPopup.h"

#include "engine/frame/Outside.h"
#include "game/friends/FriendsReferralManager.h"
#include "game/park/profile/Profile.h"
#include "game/state/GlobalManager.h"
#include "game/ui/GenericPopupWithText.h"
#include "game/ui/GenericToast.h"
#include "game/ui/LoadingWheel.h"
#include "localization/Localizer.h"
#include "platform/core/networking/PlatformRequest.h"

namespace Game {

using Vuderaz::Localization::Localizer;

void FriendsInviteFriendsPopup::WhenCreated() {
    Popup::WhenCreated();
    lastLevelShown.Set(GlobalManager::Instance().playerData.matchLevel.Get());
    const FriendsReferralManager& referrals = FriendsReferralManager::Instance();
    friendsInvitedText->SetTokens(referrals.FriendsInRound(), referrals.Gifts().LastMilestone());
    ShowWayToNetwork();
}

void FriendsInviteFriendsPopup::EveryFrame() {
    if (isLinked == Profile::Instance().facebookId.empty()) ShowWayToNetwork();
}

void FriendsInviteFriendsPopup::ShowWayToNetwork() {
    isLinked = !Profile::Instance().facebookId.empty();
    connectButton->SetActive(!isLinked);
    facebookButton->SetActive(isLinked);
}

void FriendsInviteFriendsPopup::OnFriendsShareCodePressed() { Start(Send(false)); }

void FriendsInviteFriendsPopup::OnFacebookPressed() { Start(Send(true)); }

Engine::Routine FriendsInviteFriendsPopup::Send(bool isToNetwork) {
    const auto creating = FriendsReferralManager::Instance().CreateShortLink();
    LoadingWheel::ShowDuring(creating);
    const Engine::Result<std::string> link = co_await creating;
    if (!link) {
        GenericPopupWithText::Tell(Localizer::Localize("connection_error_title"),
                                   Localizer::Localize("connection_error_message"));
        co_return;
    }
    const Engine::Outside& outside = Engine::Outside::Current();
    if (isToNetwork) outside.OpenPage("fb-messenger://share/?link=" + Vuderaz::Platform::UrlEncoded(*link));
    // Also where that has led nowhere.
    outside.Share(*link, Localizer::Localize("share_with"));
    GenericToast::Show(Localizer::Localize("copied"));
}

}  // namespace Game
