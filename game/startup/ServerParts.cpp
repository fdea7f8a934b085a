#include "game/startup/ServerParts.h"

#include "game/account/SocialLogin.h"
#include "game/attack/AttackReferee.h"
#include "game/events/LiveEvents.h"
#include "game/events/gifts/AppUpdate.h"
#include "game/events/gifts/WelcomeBack.h"
#include "game/friends/FriendsReferralManager.h"
#include "game/offers/OfferRecords.h"
#include "game/park/Park.h"
#include "game/park/bins/ShieldReferee.h"
#include "game/park/building/Builder.h"
#include "game/park/news/Visitors.h"
#include "game/park/profile/Profile.h"
#include "game/park/review/RateUs.h"
#include "game/park/tickets/FreeTickets.h"
#include "game/raid/RaidReferee.h"
#include "game/startup/PlayerStanding.h"
#include "game/store/StoreBonusManager.h"

namespace Game {

void TakePartsFromServer() {
    // Each may rely on those before it.
    ShieldReferee::Listen();  // how many there may be
    PlayerStanding::Listen();
    Park::Listen();
    Builder::Listen();
    Profile::Listen();
    AttackReferee::Listen();
    RaidReferee::Listen();
    FreeTickets::Listen();
    SocialLogin::Listen();
    Visitors::Listen();
    LiveEvents::Listen();
    FriendsReferralManager::Listen();
    WelcomeBack::Listen();
    OfferRecords::Listen();
    AppUpdate::Listen();
    RateUs::Listen();
    StoreBonusManager::Listen();
}

}  // namespace Game
