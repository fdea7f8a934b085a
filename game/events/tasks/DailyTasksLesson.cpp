#include "game/events/tasks/DailyTasksLesson.h"

namespace Game {

Engine::Routine DailyTasksLesson::Show() {
    using Rivoze::Source::Match3::HostManner;
    page->Get<HomePage>()->Open();
    Engine::Routine greeting =
        genericOnboarding->With({.gesture = HostManner::Gesture::Clap}).Tell("daily_tasks_onboarding_1");
    co_await greeting;
    Engine::Routine chests =
        genericOnboarding->With({.gesture = HostManner::Gesture::Clap, .size = HostManner::Size::Medium})
            .TellAbout(page->Week(), "daily_tasks_onboarding_2");
    co_await chests;
    genericOnboarding->Close();
    DailyTasks::Instance().dailyTasksOnboardingDone.Set(1);
}

}  // namespace Game
