#pragma once

#include "game/events/tasks/DailyTasks.h"

namespace Game {

// Tasks as a server would tell of them, for looking at the page: five of any kind, which begin now.
protos::DailyTasks GenerateDailyTasksData();
// The present one is done, and the next one opens.
protos::DailyTasks CompleteCurrentTask(protos::DailyTasks tasks);

}  // namespace Game
