#include "game/park/news/Visit.h"

#include "game/park/Park.h"
#include "game/state/AnalyticsHandler.h"
#include "game/state/GlobalManager.h"
#include "protocol/profile.pb.h"

namespace Game {

bool Visit::Book() const {
    PlayerData& player = GlobalManager::Instance().playerData;
    switch (action.type) {
        case NewsFeedActionType::RAID:
            if (action.raidedCoins == 0) return false;
            player.coins.Deduct(action.raidedCoins);
            break;
        case NewsFeedActionType::ATTACK_FAILED:
            player.shields.Deduct(1);
            AnalyticsHandler::Instance().SendUpdateShieldsAnalytic(-1);
            break;
        case NewsFeedActionType::ATTACK_SUCCEEDED: {
            protos::PublicProfile attacker;
            attacker.set_avatar(action.profilePrefabName);
            attacker.set_facebook_id(action.facebookId);
            if (!Park::Instance().TakeHit(item, &attacker)) return false;
            break;
        }
        case NewsFeedActionType::UNDEFINED: return false;
    }
    NewsFeed::Instance().AddNewsFeedAction(action);
    return true;
}

}  // namespace Game
