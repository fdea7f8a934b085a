/*
 * Names the meter fill routes, with the player's data and the event fetched apart. The two cheats
 * are answered with Empty, and EndEventInSeconds takes a SingleInt64, as
 * BattlePassRoutes::EndInSeconds does.
 */
#pragma once

#include "protocol/ServerRoute.h"

namespace protos {
class MeterFillEvent;
class PlayerMeterFillData;
class SingleInt64;
}  // namespace protos

namespace Rivoze::Server::Routes {

struct MeterFillRoutes {
    static constexpr Route<Empty, protos::PlayerMeterFillData> Get{"meterFill.get"};
    static constexpr Route<Empty, protos::MeterFillEvent> GetActiveEvent{"meterFill.getActiveEvent"};

    static constexpr Route<protos::SingleInt64, Empty> EndEventInSeconds{"meterFillCheats.endEventInSeconds"};
    static constexpr Route<Empty, Empty> CreateMore{"meterFillCheats.createMore"};
};

}  // namespace Rivoze::Server::Routes
