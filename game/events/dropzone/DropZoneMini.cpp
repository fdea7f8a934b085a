#include "game/events/dropzone/DropZoneMini.h"

#include <algorithm>

#include "engine/ui/Slider.h"
#include "game/events/dropzone/DropZone.h"
#include "game/events/dropzone/DropZonePopup.h"

namespace Game {

void DropZoneMini::WhenCreated() { EveryFrame(); }

void DropZoneMini::EveryFrame() {
    const DropZone& zone = DropZone::Instance();
    if (!zone.IsOn() || zone.Total() == 0) Object().SetActive(false);
}

void DropZoneMini::FirstFrame() {
    const DropZone& zone = DropZone::Instance();
    const int wins = zone.Total();
    // The one that this win has brought counts as well.
    const int before = isWon ? wins - 1 : wins;
    std::size_t next = 0;
    int last = 0;
    while (next + 1 < zone.Milestones().size() && zone.Milestones()[next].total <= before)
        last = zone.Milestones()[next++].total;
    const int goal = zone.Milestones()[next].total;
    streak->SetText("drop_zone_streak", wins);
    crate->SetSprite(DropZonePopup::PictureOf(static_cast<int>(next)));
    number->SetText(std::to_string(goal));
    bar->Get<Engine::Slider>()->SetRange(static_cast<float>(last), static_cast<float>(goal));
    bar->SetAtOnce(static_cast<float>(before));
    if (isWon) After(1, [this, wins] { bar->FillTo(static_cast<float>(wins)); });
}

}  // namespace Game
