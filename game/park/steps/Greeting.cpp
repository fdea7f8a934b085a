#include "game/park/steps/Greeting.h"

#include "engine/ui/UiRect.h"
#include "game/state/GlobalManager.h"

namespace Game {

Engine::Routine Greeting::Show() {
    hasGreeted = true;
    const int level = GlobalManager::Instance().playerData.matchLevel.Get();
    if (!host->HasSpoken()) Greet(level);
    constexpr int lastPointedAt = 3;
    constexpr float patience = 3;
    if (level <= lastPointedAt) After(patience, [this] { PointAtLevelButton(); });
    co_return;
}

void Greeting::Greet(int level) {
    // What the first levels will teach isn't told before.
    constexpr int lastLesson = 6;
    if (level == 1) {
        host->Say(welcome);
    } else if (level <= lastLesson) {
        host->Say(welcomeBack, level);
    } else {
        host->SayAnyOf(hints);
    }
}

void Greeting::PointAtLevelButton() {
    // Beside the number.
    const auto corners = Engine::UiRect::Of(levelButton->Object())->WorldCorners();
    const Engine::Vec3 place{Engine::Mix(corners[0].x, corners[2].x, 0.78f),
                             Engine::Mix(corners[0].y, corners[2].y, 0.45f), corners[0].z};
    finger->Show(place, place);
}

}  // namespace Game
