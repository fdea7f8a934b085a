/*
 * Names the battle pass routes. Get and Claim go under the plain battlePass prefix, the other five
 * under battlePassCheats, where each is answered with Empty.
 */
#pragma once

#include "protocol/ServerRoute.h"

namespace protos {
class BattlePass;
class BattlePassCollectMilestoneRequest;
class PlayerAward;
class PlayerBattlePass;
class SingleInt32;
class SingleInt64;
}  // namespace protos

namespace Rivoze::Server::Routes {

struct BattlePassRoutes {
    static constexpr Route<Empty, protos::BattlePass> Get{"battlePass.get"};
    // A ClaimRoute still passes for a Route: Known in AllRoutes.cpp takes it and deduces both
    // message types.
    static constexpr ClaimRoute<protos::BattlePassCollectMilestoneRequest, protos::PlayerAward> Claim{
        "battlePass.claim"};

    static constexpr Route<protos::SingleInt32, Empty> SetPoints{"battlePassCheats.setPoints"};
    static constexpr Route<protos::PlayerBattlePass, Empty> SetState{"battlePassCheats.setState"};
    static constexpr Route<Empty, Empty> Buy{"battlePassCheats.buy"};
    static constexpr Route<protos::SingleInt64, Empty> EndInSeconds{"battlePassCheats.endInSeconds"};
    static constexpr Route<Empty, Empty> CreateMore{"battlePassCheats.createMore"};
};

}  // namespace Rivoze::Server::Routes
