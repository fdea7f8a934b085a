#include "game/events/dropzone/DropZonePopup.h"

#include <algorithm>

#include "engine/animation/Tweens.h"
#include "engine/async/Waits.h"
#include "game/events/dropzone/DropZone.h"
#include "game/park/BusinessScene.h"
#include "game/park/gains/RewardsPopup.h"
#include "game/sound/Sfx.h"

namespace Game {

Engine::Name DropZonePopup::PictureOf(int crate) {
    constexpr int pictures = 5;
    return "events/drop-crate-" + std::to_string(std::clamp(crate + 1, 1, pictures));
}

void DropZonePopup::FirstFrame() {
    DropZone& zone = DropZone::Instance();
    timer->Setup(zone.EndsAt());
    for (const auto& wanted : zone.Crates()) {
        row.push_back(&crateTemplate.Make(crates.Get()));
        row.back()->Setup(PictureOf(static_cast<int>(row.size()) - 1), wanted.required_criteria());
    }
    const int before = zone.StreakInDialog();
    bar->SetAtOnce(PlaceOf(before));
    ShowStreak(before);
    // The first time it tells what it is about.
    if (!zone.FirstLook().empty()) message->SetText("drop_zone_first");
    Start(GoOn(before));
}

float DropZonePopup::PlaceOf(int wins) const {
    float place = 0, last = 0;
    for (const DropZoneCrate* next : row) {
        const auto goal = static_cast<float>(next->Wins());
        const float step = next == row.front() ? 0.5f : 1;
        place += step * std::clamp((static_cast<float>(wins) - last) / (goal - last), 0.0f, 1.0f);
        last = goal;
    }
    return place / (static_cast<float>(row.size()) - 0.5f);
}

void DropZonePopup::ShowStreak(int wins) {
    streak->SetText("drop_zone_streak", wins);
    const auto next =
        std::ranges::find_if(row, [wins](const DropZoneCrate* one) { return one->Wins() > wins; });
    for (DropZoneCrate* one : row) one->Show(wins, next != row.end() && one == *next);
    picture->SetSprite(PictureOf(static_cast<int>(next - row.begin())));
    if (next == row.end()) {
        message->SetText("drop_zone_top");
    } else {
        message->SetText("drop_zone_next", (*next)->Wins() - wins);
    }
}

Engine::Routine DropZonePopup::GoOn(int before) {
    DropZone& zone = DropZone::Instance();
    const int now = zone.Streak();
    zone.ShowStreakInDialog();
    if (crate) playButton->SetActive(false);
    co_await Engine::Seconds(0.7);
    if (now != before) {
        bar->FillTo(PlaceOf(now));
        co_await Engine::Seconds(bar->seconds);
        ShowStreak(now);
    }
    if (now < before) message->SetText("drop_zone_lost");
    if (!crate) co_return;
    Engine::Routine landing = ComeDown();
    co_await landing;
}

Engine::Routine DropZonePopup::ComeDown() {
    // Who was in a hurry may have won others since.
    const auto place = std::ranges::find(row, crate->total, &DropZoneCrate::Wins);
    const Engine::Name won = PictureOf(static_cast<int>(place - row.begin()));
    picture->SetSprite(won);
    const Engine::Vec3 ground = parachute->Position();
    constexpr float fall = 1.4f;
    parachute->SetPosition(ground + Engine::Vec3{0, 12, 0});
    Engine::Tweens::Current().Move(*parachute, ground, fall).Ease(Engine::Easing::OutCubic);
    PlaySFX("sfx_mot_chest_start");
    co_await Engine::Seconds(fall + 0.4);
    const Engine::Handle<RewardsPopup> prizes(RewardsPopup::ShowRewards(crate->contents, won));
    Engine::Routine collecting = Popup::UntilClosed(prizes);
    co_await collecting;
    Close();
}

void DropZonePopup::Play() {
    onClose.AddListener([scene = Engine::Handle(Scene<Rivoze::Source::BusinessScene>())] {
        if (scene) scene->OnLevelButtonClicked();
    });
    Close();
}

}  // namespace Game
