#pragma once

#include <functional>

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/motion/FillingBar.h"
#include "game/park/gains/RewardCard.h"
#include "localization/LocalizedText.h"
#include "protocol/daily_tasks.pb.h"

namespace Game {

// One of the day's tasks, how far it is, and what it brings.
class TaskRow : public Engine::Component {
public:
    static auto Fields() {
        using Self = TaskRow;
        return Engine::Members<&Self::ground, &Self::light, &Self::look, &Self::picture, &Self::name,
                               &Self::progress, &Self::progressFill, &Self::progressText, &Self::note,
                               &Self::prize, &Self::wonPrize, &Self::collectButton, &Self::lock,
                               &Self::tick>();
    }
    static auto Operations() { return Engine::Members<&TaskRow::Collect>(); }

    // Of those that are still locked, the next one says so.
    void Show(const protos::Task& task, bool isNext);
    std::function<void()> whenCollected;

    void Collect() { whenCollected(); }

private:
    Engine::Handle<Engine::Image> ground, picture;
    Engine::Handle<Engine::SceneObject> light;
    Engine::Handle<Engine::CanvasGroup> look;  // pale while it is locked
    Engine::Handle<Vuderaz::Localization::LocalizedText> name, note;
    Engine::Handle<Engine::FillingBar> progress;
    Engine::Handle<Engine::Image> progressFill;
    Engine::Handle<Engine::Label> progressText;
    Engine::Handle<RewardCard> prize, wonPrize;  // the second leaves room for the button
    Engine::Handle<Engine::SceneObject> collectButton, lock, tick;
};

}  // namespace Game
