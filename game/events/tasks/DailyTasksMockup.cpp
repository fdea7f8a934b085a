#include "game/events/tasks/DailyTasksMockup.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "rules/events/DailyTasksInfo.h"

namespace Game {

namespace {

protos::Task GenerateTask() {
    protos::Task task;
    const int type = Engine::Randoms::Current().play.Int(protos::TASK_UNKNOWN + 1, protos::TaskType_MAX + 1);
    task.set_type(static_cast<protos::TaskType>(type));
    task.set_target_criteria(5);
    protos::PlayerAward& chest = *task.mutable_reward();
    chest.set_type(protos::AWARD_CHEST);
    chest.set_quantity(1);
    chest.mutable_chest_data()->set_type(protos::CHEST_GIFT_BOX_1);
    protos::PlayerAward& marks = *chest.mutable_chest_data()->add_content();
    marks.set_type(protos::AWARD_DAILY_TASKS_GREEN_MARK);
    marks.set_quantity(10);
    return task;
}

void AddMilestone(protos::DailyTasks& tasks, int marks, protos::AwardType prize) {
    protos::WeeklyMilestone& milestone = *tasks.add_weekly_milestones();
    milestone.set_requiredcriteria(marks);
    milestone.mutable_reward()->set_type(prize);
    milestone.mutable_reward()->set_quantity(100);
}

}  // namespace

protos::DailyTasks GenerateDailyTasksData() {
    protos::DailyTasks tasks;
    const Engine::DateTime now = Engine::Clock::Current().UtcNow();
    *tasks.mutable_daily_start_time_utc() = Protocol::ToTimestamp(now);
    *tasks.mutable_daily_end_time_utc() = Protocol::ToTimestamp(now + std::chrono::days(1));
    *tasks.mutable_weekly_start_time_utc() = Protocol::ToTimestamp(now);
    *tasks.mutable_weekly_end_time_utc() = Protocol::ToTimestamp(now + std::chrono::days(7));
    constexpr int count = 5;
    for (int i = 0; i < count; ++i) *tasks.add_today_tasks() = GenerateTask();
    Rules::OpenInTurn(tasks);
    tasks.set_weekly_total_points(10);
    AddMilestone(tasks, 10, protos::AWARD_COINS);
    AddMilestone(tasks, 50, protos::AWARD_COINS);
    AddMilestone(tasks, 100, protos::AWARD_TICKETS);
    return tasks;
}

protos::DailyTasks CompleteCurrentTask(protos::DailyTasks tasks) {
    auto& all = *tasks.mutable_today_tasks();
    const auto current = std::ranges::find(all, protos::READY, &protos::Task::status);
    if (current != all.end()) current->set_current_criteria(current->target_criteria());
    Rules::OpenInTurn(tasks);
    return tasks;
}

}  // namespace Game
