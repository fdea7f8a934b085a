#include "game/events/dropzone/DropZonePopup.h"

#include <algorithm>

#include "engine/animation/Tweens.h"
#include "engine/async/Waits.h"
#include "game/park/gains/RewardsPopup.h"
#include "game/sound/Sfx.h"

namespace Game {

Engine::Name DropZonePopup::PictureOf(int crate) {
    constexpr int pictures = 5;
    return "events/drop-crate-" + std::to_string(std::clamp(crate + 1, 1, pictures));
}

void DropZonePopup::ShowMilestones() {
    for (const WaitingPrizes::Milestone& wanted : Event().Milestones()) {
        row.push_back(&crateTemplate.Make(crates.Get()));
        row.back()->Setup(PictureOf(static_cast<int>(row.size()) - 1), wanted);
    }
}

void DropZonePopup::ShowTotal(int wins) {
    streak->SetText("drop_zone_streak", wins);
    const auto next =
        std::ranges::find_if(row, [wins](const DropZoneCrate* one) { return one->Wins() > wins; });
    for (DropZoneCrate* one : row) one->Show(wins, next != row.end() && one == *next);
    Hang(next - row.begin());
    if (next == row.end()) {
        message->SetText("drop_zone_top");
    } else {
        message->SetText("drop_zone_next", (*next)->Wins() - wins);
    }
}

void DropZonePopup::Hang(std::ptrdiff_t crate) {
    hanging = static_cast<int>(crate);
    picture->SetSprite(PictureOf(hanging));
}

void DropZonePopup::ShowHanging() {
    const auto crate = static_cast<std::size_t>(hanging);
    // One that was won falls, and is opened anyway.
    if (!prize && crate < row.size()) row[crate]->ShowContentsAbove(picture->Object());
}

Engine::Routine DropZonePopup::ShowPrize() {
    // Who was in a hurry may have won others since.
    const auto place = std::ranges::find(row, prize->total, &DropZoneCrate::Wins);
    Hang(place - row.begin());
    const Engine::Vec3 ground = parachute->Position();
    constexpr float fall = 1.4f;
    parachute->SetPosition(ground + Engine::Vec3{0, 12, 0});
    Engine::Tweens::Current().Move(*parachute, ground, fall).Ease(Engine::Easing::OutCubic);
    PlaySFX("sfx_mot_chest_start");
    co_await Engine::Seconds(fall + 0.4);
    const Engine::Handle<RewardsPopup> prizes(RewardsPopup::ShowRewards(prize->contents, PictureOf(hanging)));
    co_await Popup::UntilClosed(prizes);
}

}  // namespace Game
