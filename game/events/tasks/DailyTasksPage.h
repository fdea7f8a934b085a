#pragma once

#include "engine/scene/Templates.h"
#include "engine/ui/motion/FillingBar.h"
#include "game/events/tasks/DailyTasks.h"
#include "game/events/tasks/TaskRow.h"
#include "game/events/tasks/WeekChest.h"
#include "game/park/pages/HomePage.h"
#include "game/ui/GenericTimer.h"

namespace Game {

// Home's page with the day's tasks and the week's chests.
class DailyTasksPage : public Engine::Component, public TabBadge {
public:
    static auto Fields() {
        using Self = DailyTasksPage;
        return Engine::Members<&Self::shown, &Self::timer, &Self::daysLeft, &Self::marks, &Self::marksText,
                               &Self::chests, &Self::chestTemplate, &Self::rows, &Self::rowTemplate,
                               &Self::finished, &Self::finishedTimer>();
    }

    // Prizes that wait.
    std::string Badge() const override;
    // For the host, who tells of it.
    Engine::SceneObject& Week() const { return *chests; }

    void WhenEnabled() override;
    void WhenDisabled() override;

private:
    void Refresh();
    void ShowWeek();
    Engine::Routine Collect(int place);
    Engine::Routine FillMeter(int newMarks, Engine::Vec3 from);

    // All that there is to see while there are tasks.
    std::vector<Engine::Handle<Engine::SceneObject>> shown;
    Engine::Handle<GenericTimer> timer;
    Engine::Handle<Vuderaz::Localization::LocalizedText> daysLeft;
    // Of the week.
    Engine::Handle<Engine::FillingBar> marks;
    Engine::Handle<Engine::Label> marksText;
    Engine::Handle<Engine::SceneObject> chests;
    Engine::Template<WeekChest> chestTemplate;
    std::vector<WeekChest*> madeChests;

    Engine::Handle<Engine::SceneObject> rows;
    Engine::Template<TaskRow> rowTemplate;
    std::vector<TaskRow*> madeRows;
    // In their place, once all prizes are taken.
    Engine::Handle<Engine::SceneObject> finished;
    Engine::Handle<GenericTimer> finishedTimer;

    Engine::Subscription changed = 0;
    bool isShowingPrize = false;
};

}  // namespace Game
