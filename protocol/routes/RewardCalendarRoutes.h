/*
 * Names the reward calendar routes. ClaimRewards is answered with a RewardCalendar, as Get is, and
 * sends Empty, so its message can't pick out a reward.
 */
#pragma once

#include "protocol/ServerRoute.h"

namespace protos {
class RewardCalendar;
class RewardCalendarSetRequest;
}  // namespace protos

namespace Rivoze::Server::Routes {

struct RewardCalendarRoutes {
    static constexpr Route<Empty, protos::RewardCalendar> Get{"rewardCalendar.get"};
    static constexpr Route<Empty, protos::RewardCalendar> ClaimRewards{"rewardCalendar.claimRewards"};

    static constexpr Route<protos::RewardCalendarSetRequest, Empty> Set{"rewardCalendarCheats.set"};
};

}  // namespace Rivoze::Server::Routes
