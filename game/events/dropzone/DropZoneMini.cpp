#include "game/events/dropzone/DropZoneMini.h"

#include <algorithm>

#include "engine/ui/Slider.h"
#include "game/events/dropzone/DropZone.h"
#include "game/events/dropzone/DropZonePopup.h"

namespace Game {

void DropZoneMini::WhenCreated() {
    const DropZone& zone = DropZone::Instance();
    if (!zone.IsOn() || zone.Streak() == 0) Object().SetActive(false);
}

void DropZoneMini::FirstFrame() {
    const DropZone& zone = DropZone::Instance();
    const int wins = zone.Streak();
    // The one that this win has brought counts as well.
    const int before = isWon ? wins - 1 : wins;
    int next = 0, last = 0;
    while (next + 1 < zone.Crates().size() && zone.Crates()[next].required_criteria() <= before)
        last = zone.Crates()[next++].required_criteria();
    const int goal = zone.Crates()[next].required_criteria();
    streak->SetText("drop_zone_streak", wins);
    crate->SetSprite(DropZonePopup::PictureOf(next));
    number->SetText(std::to_string(goal));
    bar->Get<Engine::Slider>()->SetRange(static_cast<float>(last), static_cast<float>(goal));
    bar->SetAtOnce(static_cast<float>(before));
    if (isWon) After(1, [this, wins] { bar->FillTo(static_cast<float>(wins)); });
}

}  // namespace Game
