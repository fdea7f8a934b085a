#include "game/events/MilestoneEventStep.h"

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
    return source.HasPrize() ||
           (source.IsOn() && source.Total() != source.TotalAtHome() && source.IsWorthDialog());
}

Engine::Routine MilestoneEventStep::Show() {
    MilestoneEvent& source = Event();
    // It is the player's before anything is shown.
    const auto prize = source.CollectPrize();
    const bool isOver = prize && prize->run != source.Run();
    const Engine::Handle<Popup> dialog(
        isOver ? static_cast<Popup*>(RewardsPopup::ShowRewards(prize->contents, source.PictureOfPrizes()))
               : BaseScene::CurrentScene->OpenPopup<MilestoneEventPopup>(
                     source.Dialog(), [&](MilestoneEventPopup& opened) { opened.prize = prize; }));
    co_await Popup::UntilClosed(dialog);
    source.ShowAtHome();
}

}  // namespace Game
