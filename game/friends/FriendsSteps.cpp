/*
 * Two steps of the home scene that depend on the referral feature being enabled: one greets
 * newcomers, the other asks the player to invite friends. The greeting is due as long as the
 * manager's list of newcomers isn't empty. Its step also works in the background, fetching friends
 * once a minute and asking for unseen referred players in each frame.
 */
#include "game/friends/FriendsSteps.h"

#include "engine/async/Waits.h"
#include "game/friends/Friends.h"
#include "game/friends/FriendsReferralManager.h"
#include "game/park/EveryFewLevels.h"
#include "game/scenes/BaseScene.h"
#include "game/server/ServerWrapper.h"
#include "game/state/GlobalManager.h"

namespace Game {

bool NewFriends::IsDue() const {
    const FriendsReferralManager& referrals = FriendsReferralManager::Instance();
    return referrals.FriendsReferralIsEnabled() && !referrals.newcomers.Get().empty();
}

Engine::Routine NewFriends::Show() {
    const Engine::Handle<Popup> greeting(BaseScene::CurrentScene->OpenPopup("friends/NewFriends"));
    // One that can't open would be tried again and again.
    if (!greeting) FriendsReferralManager::Instance().newcomers.Set({});
    co_await Popup::UntilClosed(greeting);
}

Engine::Routine NewFriends::KeepBadge() {
    // Has no end of its own. A minute without connection skips the fetch, and the status is asked
    // again after the next wait.
    while (true) {
        if (ServerWrapper::Instance().Status() == ServerStatus::Connected) Friends::Instance().Fetch();
        co_await Engine::Seconds(60);
    }
}

void NewFriends::EveryFrame() { FriendsReferralManager::Instance().GetUnseenReferredPlayers(); }

bool InviteFriends::IsDue() const {
    constexpr EveryFewLevels times{.first = 22, .between = 35};
    return times.IsDue(GlobalManager::Instance().playerData.matchLevel.Get(), lastLevelShown.Get()) &&
           FriendsReferralManager::Instance().FriendsReferralIsEnabled();
}

Engine::Routine InviteFriends::Show() { co_await ShowDialog("friends/InviteFriends"); }

}  // namespace Game
