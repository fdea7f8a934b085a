#include "game/events/tasks/DailyTasksPage.h"

#include <algorithm>

#include "engine/async/Waits.h"
#include "engine/core/Clock.h"
#include "engine/ui/motion/AwardFlight.h"
#include "game/park/gains/RewardsPopup.h"
#include "game/server/AskUntil.h"
#include "game/server/GameInitializer.h"
#include "rules/events/DailyTasksInfo.h"

namespace Game {
namespace {

// Of those that were made for another day, or week.
template <class Part>
void ShowOnly(int first, const std::vector<Part*>& parts) {
    for (std::size_t i = 0; i < parts.size(); ++i)
        parts[i]->Object().SetActive(i < static_cast<std::size_t>(first));
}

}  // namespace

std::string DailyTasksPage::Badge() const {
    const DailyTasks& source = DailyTasks::Instance();
    const int waiting = source.IsOn() ? source.Count() : 0;
    return waiting > 0 ? std::to_string(waiting) : "";
}

void DailyTasksPage::WhenEnabled() {
    isShowingPrize = false;
    changed = DailyTasks::Instance().changed.Subscribe([this] { Refresh(); });
    Refresh();
    // What has only just opened may not have been told yet, and friends come without a word.
    DailyTasks& source = DailyTasks::Instance();
    if (source.IsOpen())
        Start(AskUntil([&source] { return source.IsOn(); }, [&source] { return source.Ask(); }));
}

void DailyTasksPage::WhenDisabled() { DailyTasks::Instance().changed.Unsubscribe(changed); }

void DailyTasksPage::Refresh() {
    const DailyTasks& source = DailyTasks::Instance();
    for (const auto& part : shown) part->SetActive(source.IsOn());
    Get<HomePage>()->SetWaiting(!source.IsOn());
    if (!source.IsOn() || isShowingPrize) return;
    const protos::DailyTasks& tasks = source.Told();
    timer->Setup(source.EndsAt());
    finishedTimer->Setup(source.EndsAt());
    finished->SetActive(source.AreAllCollected());
    rows->SetActive(!source.AreAllCollected());
    bool isNext = true;
    ShowOnly(tasks.today_tasks_size(), madeRows);
    for (int place = 0; place < tasks.today_tasks_size(); ++place) {
        if (place == static_cast<int>(madeRows.size())) {
            madeRows.push_back(&rowTemplate.Make(rows.Get()));
            madeRows.back()->whenCollected = [this, place] { Start(Collect(place)); };
        }
        const bool isLocked = tasks.today_tasks(place).status() == protos::BLOCKED;
        madeRows[static_cast<std::size_t>(place)]->Show(tasks.today_tasks(place), isNext);
        isNext = isNext && !isLocked;
    }
    ShowWeek();
}

void DailyTasksPage::ShowWeek() {
    const protos::DailyTasks& tasks = DailyTasks::Instance().Told();
    const Engine::TimeSpan left = GameInitializer::Instance().ByOwnClock(tasks.weekly_end_time_utc()) -
                                  Engine::Clock::Current().UtcNow();
    const auto days = static_cast<int>(left / std::chrono::days(1));
    if (days > 0) {
        daysLeft->SetText("daily_tasks_days_left", days);
    } else {
        daysLeft->SetText("daily_tasks_weekly_last_day");
    }
    const auto& milestones = tasks.weekly_milestones();
    ShowOnly(milestones.size(), madeChests);
    if (milestones.empty()) return;
    // The last chest stands a little before the end.
    constexpr float room = 1.06f;
    const float most = static_cast<float>(std::max(1, milestones.rbegin()->requiredcriteria())) * room;
    marks->Get<Engine::Slider>()->SetRange(0, most);
    marks->SetAtOnce(static_cast<float>(tasks.weekly_total_points()));
    marksText->SetText(std::to_string(tasks.weekly_total_points()));
    bool isNext = true;
    for (int i = 0; i < milestones.size(); ++i) {
        if (i == static_cast<int>(madeChests.size())) madeChests.push_back(&chestTemplate.Make(chests.Get()));
        WeekChest& chest = *madeChests[static_cast<std::size_t>(i)];
        chest.Show(milestones[i], isNext && !milestones[i].claimed());
        isNext = isNext && milestones[i].claimed();
        Engine::UiRect::Of(chest.Object())
            ->SetAnchor({static_cast<float>(milestones[i].requiredcriteria()) / most, 0.5f});
    }
}

Engine::Routine DailyTasksPage::Collect(int place) {
    // The row may have been pressed just before its task went.
    if (isShowingPrize || place >= DailyTasks::Instance().Told().today_tasks_size()) co_return;
    // Once the day is over its prizes come by themselves, and the server refuses them to who asks.
    if (!DailyTasks::Instance().IsOn()) co_return Refresh();
    isShowingPrize = true;
    const std::vector<protos::PlayerAward> prizes = DailyTasks::Instance().Collect(place);
    TaskRow& row = *madeRows[static_cast<std::size_t>(place)];
    row.Show(DailyTasks::Instance().Told().today_tasks(place), false);
    for (const protos::PlayerAward& prize : prizes) {
        const Engine::Handle<Popup> chest(RewardsPopup::ShowPrize(prize));
        co_await Popup::UntilClosed(chest);
        if (const int newMarks = Rules::MarksIn(prize); newMarks > 0) {
            co_await FillMeter(newMarks, row.Object().Position());
        }
    }
    isShowingPrize = false;
    Refresh();
}

Engine::Routine DailyTasksPage::FillMeter(int newMarks, Engine::Vec3 from) {
    const auto hasLanded = std::make_shared<bool>(false);
    Engine::AwardFlight::Launch("things/task-mark", from, marksText->Object(), newMarks,
                                [hasLanded](int) { *hasLanded = true; });
    while (!*hasLanded) co_await Engine::NextFrame();
    const int total = DailyTasks::Instance().Told().weekly_total_points();
    marksText->SetText(std::to_string(total));
    marks->FillTo(static_cast<float>(total));
    co_await Engine::Seconds(marks->seconds);
}

}  // namespace Game
