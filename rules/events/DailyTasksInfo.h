#pragma once

#include <vector>

#include "engine/data/Members.h"
#include "protocol/daily_tasks.pb.h"

namespace Rules {

// What tasks there are: the file "daily-tasks" of LiveEvents. Each day has one for each place.
struct DailyTasksInfo {
    struct Choice {
        static auto Fields() {
            return Engine::Members<&Choice::type, Engine::As("target_criteria", &Choice::targets)>();
        }
        protos::TaskType type{};
        std::vector<int> targets;  // one for each of matchLevels
    };
    struct Place {
        static auto Fields() { return Engine::Members<&Place::rewards, &Place::tasks>(); }
        // They take turns, each at its own pace.
        std::vector<protos::PlayerAward> rewards;
        std::vector<Choice> tasks;
    };

    static auto Fields() {
        using Self = DailyTasksInfo;
        return Engine::Members<Engine::As("match_levels", &Self::matchLevels), &Self::places,
                               Engine::As("weekly_milestones", &Self::weeklyMilestones)>();
    }
    void Check() const;

    int TargetOf(const Choice& choice, int matchLevel) const;

    std::vector<int> matchLevels;  // from which tasks are larger
    std::vector<Place> places;
    std::vector<protos::WeeklyMilestone> weeklyMilestones;
};

// --- How a day's tasks go on, for the game and its server alike

// One opens after the other, though all count from the beginning.
void OpenInTurn(protos::DailyTasks& tasks);
// How far a prize moves the week's meter.
int MarksIn(const protos::PlayerAward& prize);
// Moves it. The chests that it reaches by that open at once.
std::vector<protos::PlayerAward> AddMarks(protos::DailyTasks& tasks, int marks);

}  // namespace Rules
