/*
 * Names a hook whose message is Empty, so the hook's name is all it tells.
 */
#pragma once

#include "protocol/ServerHook.h"

namespace Rivoze::Server::Routes {

struct DailyTasksHooks {
    static constexpr Hook<Empty> DailyTasksProcessingDone{"hooks.dailyTasks.processingdone"};
};

}  // namespace Rivoze::Server::Routes
