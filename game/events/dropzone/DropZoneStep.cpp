#include "game/events/dropzone/DropZoneStep.h"

#include "game/events/dropzone/DropZonePopup.h"
#include "game/park/gains/RewardsPopup.h"
#include "game/scenes/BaseScene.h"

namespace Game {

bool DropZoneStep::IsDue() const {
    const DropZone& zone = DropZone::Instance();
    return zone.HasCrate() || (zone.IsOn() && zone.Streak() != zone.ShownStreak());
}

bool DropZoneStep::IsWorthDialog() {
    const DropZone& zone = DropZone::Instance();
    const bool hasFallen = zone.Streak() < zone.ShownStreak() && !zone.Crates().empty() &&
                           zone.ShownStreak() >= zone.Crates().begin()->required_criteria();
    return zone.HasCrate() || hasFallen;
}

Engine::Routine DropZoneStep::Show() {
    DropZone& zone = DropZone::Instance();
    if (!IsWorthDialog()) {
        zone.ShowStreak();
        co_return;
    }
    // It is the player's before anything is shown.
    const auto crate = zone.OpenCrate();
    const bool isOver = zone.Crates().empty();
    const Engine::Handle<Popup> dialog(
        isOver ? static_cast<Popup*>(RewardsPopup::ShowRewards(crate->contents, DropZonePopup::PictureOf(0)))
               : BaseScene::CurrentScene->OpenPopup<DropZonePopup>(
                     "events/DropZone", [&](DropZonePopup& opened) { opened.crate = crate; }));
    Engine::Routine reading = Popup::UntilClosed(dialog);
    co_await reading;
    zone.ShowStreak();
}

}  // namespace Game
