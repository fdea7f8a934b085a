#include "game/events/tasks/TaskRow.h"

#include <algorithm>
#include <array>

#include "engine/ui/Slider.h"

namespace Game {

namespace {

// In the order of protos::TaskType.
struct TaskLook {
    const char* textKey;
    const char* picture;
};
constexpr std::array looks{TaskLook{"", ""},
                           TaskLook{"task_levels", "things/task-levels"},
                           TaskLook{"task_stars", "things/task-stars"},
                           TaskLook{"task_attacks", "things/task-attack"},
                           TaskLook{"task_raids", "things/task-raid"},
                           TaskLook{"task_color_orbs", "things/task-color-orb"},
                           TaskLook{"task_shields", "things/task-shield"},
                           TaskLook{"task_tickets", "things/task-tickets"},
                           TaskLook{"task_tnt", "things/task-bomb"},
                           TaskLook{"task_rockets", "things/task-rocket"},
                           TaskLook{"task_areas", "things/star-trail"},
                           TaskLook{"task_friends", "things/friends-plus"}};

// Marks lie in its chest as well, but everything brings some.
const protos::PlayerAward& MainPrize(const protos::PlayerAward& award) {
    const auto& content = award.chest_data().content();
    const auto main = std::ranges::find_if(content, [](const protos::PlayerAward& inside) {
        return inside.type() != protos::AWARD_DAILY_TASKS_GREEN_MARK;
    });
    return main == content.end() ? award : *main;
}

}  // namespace

void TaskRow::Show(const protos::Task& task, bool isNext) {
    // Servers may know more kinds than this game.
    const auto type = static_cast<std::size_t>(task.type());
    const bool isKnown = type > 0 && type < looks.size();
    const bool isOpen = task.status() == protos::READY || task.status() == protos::DONE;
    const bool isDone = task.status() == protos::DONE, isCollected = task.status() == protos::CLAIMED;
    const bool isLocked = !isOpen && !isCollected;
    ground->SetSprite(isCollected ? "ui/list-row-done" : "ui/list-row");
    light->SetActive(isDone);
    look->alpha = isLocked ? 0.5f : 1;
    picture->Object().SetActive(isKnown);
    name->Object().SetActive(isKnown);
    if (isKnown) {
        picture->SetSprite(looks[type].picture);
        name->SetText(looks[type].textKey, task.target_criteria());
    }
    progress->Object().SetActive(isOpen);
    progress->Get<Engine::Slider>()->SetRange(0, static_cast<float>(task.target_criteria()));
    progress->SetAtOnce(static_cast<float>(task.current_criteria()));
    progressFill->SetSprite(isDone ? "ui/progress-fill-green" : "ui/progress-fill-gold");
    progressText->SetText(std::to_string(task.current_criteria()) + " / " +
                          std::to_string(task.target_criteria()));
    note->Object().SetActive(!isOpen);
    note->SetText(isCollected ? "done" : isNext ? "task_opens_next" : "task_opens_later");
    for (RewardCard* card : {prize.Get(), wonPrize.Get()}) card->SetupReward(MainPrize(task.reward()));
    prize->Object().SetActive(!isCollected && !isDone);
    wonPrize->Object().SetActive(isDone);
    collectButton->SetActive(isDone);
    lock->SetActive(isLocked);
    tick->SetActive(isCollected);
}

}  // namespace Game
