#include "game/friends/FriendsComponents.h"

#include "engine/scene/Templates.h"
#include "game/friends/FriendsInvitationCodePopup.h"
#include "game/friends/FriendsInviteFriendsPopup.h"
#include "game/friends/FriendsPage.h"
#include "game/friends/FriendsReferralInviteInfoPopup.h"
#include "game/friends/FriendsReferralToast.h"
#include "game/friends/FriendsSteps.h"

namespace Game {

void RegisterFriendsComponents(Engine::ComponentTypes& types) {
    types.AddAll<FriendsPage, FriendsPageElement, FriendsReferralMeter, FriendsReferralMeterMilestone,
                 FriendsReferralToast, FriendsInviteFriendsPopup, FriendsInvitationCodePopup,
                 FriendsReferralInviteInfoPopup, NewFriends, InviteFriends>();
}

}  // namespace Game
