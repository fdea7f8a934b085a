/*
 * Names the daily task routes. Claim and IncreaseProgress each send a SingleInt32 and get Empty
 * back, so the tasks themselves have to be read through Get.
 */
#pragma once

#include "protocol/ServerRoute.h"

namespace protos {
class DailyTasks;
class SingleInt32;
}  // namespace protos

namespace Rivoze::Server::Routes {

struct DailyTasksRoutes {
    static constexpr Route<Empty, protos::DailyTasks> Get{"dailyTasks.get"};
    static constexpr ClaimRoute<protos::SingleInt32, Empty> Claim{"dailyTasks.claim"};

    static constexpr Route<protos::SingleInt32, Empty> IncreaseProgress{"dailyTasksCheats.increaseProgress"};
};

}  // namespace Rivoze::Server::Routes
