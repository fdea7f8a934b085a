/*
 * Names the incentive routes. CollectHourlyBonus sends Empty and gets a response of its own type,
 * while HandOverHourlyBonus sends an HourlyBonus and gets Empty back.
 */
#pragma once

#include "protocol/ServerRoute.h"

namespace protos {
class CollectHourlyBonusResponse;
class HourlyBonus;
class Incentives;
class SingleInt32;
}  // namespace protos

namespace Rivoze::Server::Routes {

struct IncentiveRoutes {
    static constexpr Route<Empty, protos::Incentives> GetIncentivesInfo{"incentive.getIncentivesInfo"};
    static constexpr ClaimRoute<Empty, protos::CollectHourlyBonusResponse> CollectHourlyBonus{
        "incentive.collectHourlyBonus"};
    // The last ones were fetched without a server.
    static constexpr Route<protos::HourlyBonus, Empty> HandOverHourlyBonus{"incentive.handOverHourlyBonus"};

    // Both cheats are answered with Empty, so their effect isn't in the answer; GetIncentivesInfo
    // is the route that returns Incentives.
    static constexpr Route<Empty, Empty> SetFreeTicketTimerToNow{"incentiveCheats.setFreeTicketTimerToNow"};
    static constexpr Route<protos::SingleInt32, Empty> SetHourlyStreak{"incentiveCheats.setHourlyStreak"};
};

}  // namespace Rivoze::Server::Routes
