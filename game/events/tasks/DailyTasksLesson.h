#pragma once

#include "game/events/tasks/DailyTasksPage.h"
#include "game/park/HomeStep.h"
#include "game/park/lessons/GenericOnboarding.h"

namespace Game {

// The host shows players their first tasks.
class DailyTasksLesson : public HomeStep {
public:
    static auto Fields() {
        return Engine::Members<&DailyTasksLesson::genericOnboarding, &DailyTasksLesson::page>();
    }

    bool IsDue() const override {
        const DailyTasks& tasks = DailyTasks::Instance();
        return tasks.IsOn() && tasks.dailyTasksOnboardingDone.Get() == 0;
    }
    Engine::Routine Show() override;
    bool IsInvitation() const override { return true; }
    bool GoesByLevel() const override { return true; }

private:
    Engine::Handle<GenericOnboarding> genericOnboarding;
    Engine::Handle<DailyTasksPage> page;
};

}  // namespace Game
