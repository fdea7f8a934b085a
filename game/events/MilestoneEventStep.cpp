#include "game/events/MilestoneEventStep.h"

#include <algorithm>

#include "engine/ui/motion/AwardFlight.h"
#include "game/events/LiveEvents.h"
#include "game/events/MilestoneEventPopup.h"
#include "game/park/gains/RewardsPopup.h"
#include "game/scenes/BaseScene.h"

namespace Game {

MilestoneEvent& MilestoneEventStep::Event() const {
    return dynamic_cast<MilestoneEvent&>(LiveEvents::Find(event));
}

bool MilestoneEventStep::IsDue() const {
    const MilestoneEvent& source = Event();
    return source.HasPrize() || (!isFlying && source.IsOn() && source.Total() != source.TotalAtHome());
}

void MilestoneEventStep::LetFly() {
    MilestoneEvent& source = Event();
    const int gained = source.Total() - source.TotalAtHome();
    // A streak may have fallen, and a new event's button comes with the next frame.
    if (gained <= 0 || !button->IsActive()) return source.ShowAtHome();
    constexpr int most = 6;
    isFlying = true;
    const auto landed = [this](int count) {
        if (count > 1) return;
        isFlying = false;
        Event().ShowAtHome();
    };
    Engine::AwardFlight::Launch(source.PictureOfPoints(), levelButton->Position(), *button,
                                std::min(gained, most), landed);
}

Engine::Routine MilestoneEventStep::Show() {
    MilestoneEvent& source = Event();
    if (!source.IsWorthDialog()) {
        LetFly();
        co_return;
    }
    // It is the player's before anything is shown.
    const auto prize = source.CollectPrize();
    const bool isOver = prize && prize->run != source.Run();
    const Engine::Handle<Popup> dialog(
        isOver ? static_cast<Popup*>(RewardsPopup::ShowRewards(prize->contents, source.PictureOfPrizes()))
               : BaseScene::CurrentScene->OpenPopup<MilestoneEventPopup>(
                     source.Dialog(), [&](MilestoneEventPopup& opened) { opened.prize = prize; }));
    Engine::Routine reading = Popup::UntilClosed(dialog);
    co_await reading;
    source.ShowAtHome();
}

}  // namespace Game
