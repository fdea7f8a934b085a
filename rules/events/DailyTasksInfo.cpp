/*
 * Checks the table of daily tasks and keeps a player's tasks and week up to date. TargetOf picks a
 * target by level, OpenInTurn sets which task can be played, and AddMarks turns marks, such as
 * MarksIn counts in a prize, into the chests of the week.
 */
#include "rules/events/DailyTasksInfo.h"

#include "rules/Tables.h"

namespace Rules {

namespace {

bool CanAlwaysBeDone(protos::TaskType type) {
    return type == protos::TASK_BEAT_MATCH3_LEVELS || type == protos::TASK_DETONATE_ROCKETS ||
           type == protos::TASK_DETONATE_BOMBS || type == protos::TASK_DETONATE_COLOR_BOMBS;
}

}  // namespace

void DailyTasksInfo::Check() const {
    DataReader::Expect(!places.empty(), "there are no tasks");
    DataReader::Expect(!matchLevels.empty() && std::ranges::is_sorted(matchLevels),
                       "match_levels: they must ascend");
    for (const Place& place : places) {
        DataReader::Expect(!place.rewards.empty() && !place.tasks.empty(), "a place is empty");
        for (const Choice& choice : place.tasks) {
            DataReader::Expect(choice.type != protos::TASK_UNKNOWN, "a task has no type");
            // TargetOf uses a position in matchLevels as one in targets, so both must be equally
            // long.
            DataReader::Expect(choice.targets.size() == matchLevels.size(),
                               "target_criteria: one for each of match_levels");
            for (const int target : choice.targets) ExpectAtLeast(1, target, "target_criteria");
        }
        DataReader::Expect(std::ranges::any_of(place.tasks, CanAlwaysBeDone, &Choice::type),
                           "tasks: each place has one for which levels are enough");
    }
    int marks = 0;
    DataReader::Expect(!weeklyMilestones.empty(), "a week has no chests");
    for (const protos::WeeklyMilestone& milestone : weeklyMilestones) {
        // Counting starts from 0, so the first chest takes at least one mark.
        DataReader::Expect(milestone.requiredcriteria() > marks, "each of a week's chests takes more marks");
        marks = milestone.requiredcriteria();
    }
}

int DailyTasksInfo::TargetOf(const Choice& choice, int matchLevel) const {
    const auto next = std::ranges::upper_bound(matchLevels, matchLevel);
    // With levels 1, 20 and 50, level 30 takes the second target. A player below the first level
    // gets the first target too.
    return choice
        .targets[next == matchLevels.begin() ? 0 : static_cast<std::size_t>(next - matchLevels.begin()) - 1];
}

void OpenInTurn(protos::DailyTasks& tasks) {
    bool isOpen = true;
    for (protos::Task& task : *tasks.mutable_today_tasks()) {
        // A claimed task keeps its status and doesn't block those after it.
        if (task.status() == protos::CLAIMED) continue;
        const bool isDone = task.current_criteria() >= task.target_criteria();
        task.set_status(!isOpen ? protos::BLOCKED : isDone ? protos::DONE : protos::READY);
        // The first unfinished task blocks all later ones that aren't claimed, even those whose
        // count is already met. Claimed, finished, unfinished, unfinished becomes CLAIMED, DONE,
        // READY, BLOCKED.
        isOpen = isOpen && isDone;
    }
}

int MarksIn(const protos::PlayerAward& prize) {
    if (prize.type() == protos::AWARD_DAILY_TASKS_GREEN_MARK) return static_cast<int>(prize.quantity());
    int marks = 0;
    // Chests can lie in chests, so each is counted through to the bottom; a prize without content
    // adds 0.
    for (const protos::PlayerAward& inside : prize.chest_data().content()) marks += MarksIn(inside);
    return marks;
}

std::vector<protos::PlayerAward> AddMarks(protos::DailyTasks& tasks, int marks) {
    tasks.set_weekly_total_points(tasks.weekly_total_points() + marks);
    std::vector<protos::PlayerAward> chests;
    for (protos::WeeklyMilestone& milestone : *tasks.mutable_weekly_milestones()) {
        // The new marks are already in the total here, and one call can open several chests: 8
        // marks and 5 more open those at 10 and 12, but not one at 20.
        if (milestone.claimed() || milestone.requiredcriteria() > tasks.weekly_total_points()) continue;
        // Marked at once, so that a later call doesn't hand out the same chest again.
        milestone.set_claimed(true);
        chests.push_back(milestone.reward());
    }
    return chests;
}

}  // namespace Rules
