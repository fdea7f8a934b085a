/*
 * Shows one building on its plot, with its wreckage, stars, price and attacker. Put sets the whole
 * standing state at once, and Show, Break and Grow all end up there. Build differs by letting Grow
 * shrink the old picture first and swap it while it is small. Since that routine waits, whatever
 * sets a new state must stop `growth` before it does so.
 */
#include "game/park/section/Plot.h"

#include <cmath>

#include "engine/animation/Pulse.h"
#include "engine/core/Format.h"
#include "engine/text/TextStyles.h"
#include "engine/ui/Label.h"
#include "engine/ui/motion/Motion.h"
#include "game/sound/Sfx.h"
#include "game/ui/PlayerPicture.h"

namespace Game {

namespace {

using State = Attraction::State;

int StagesOf(const Rules::SectionItem& item) { return static_cast<int>(item.buildLevels.size()); }

void PlayAnew(Engine::SceneObject& effect) {
    // An effect that is still active wouldn't notice being activated again, so it is switched off
    // first.
    effect.SetActive(false);
    effect.SetActive(true);
}

// Both the end of the shrinking curve and the wait in Grow. If they differed, the picture would
// change too early or too late.
constexpr float secondsToShrink = 0.4f;
// What goes makes itself small, and what comes bursts out of it.
const Engine::Curve shrink({{0, 1},
                            {0.16f, 1.06f, 0, 0, Engine::Easing::OutQuad},
                            {secondsToShrink, 0.4f, 0, 0, Engine::Easing::InQuad}});
// Starts at 0.4, where the shrinking ends, so that the size doesn't jump at the swap.
const Engine::Curve burst({{0, 0.4f}, {0.4f, 1, 0, 0, Engine::Easing::OutBack}});
const Engine::Curve recoil({{0, 0.8f}, {0.5f, 1, 0, 0, Engine::Easing::OutElastic}});

}  // namespace

int Plot::PictureOf(const Rules::SectionItem& item, const Rules::Building& building) {
    // Tested first so that an item with a single stage is complete at level 1. It also keeps such
    // an item from the division below, where its divisor would be 0.
    if (building.level >= StagesOf(item)) return Attraction::lastStage;
    if (building.level <= 1) return 1;
    const float share = static_cast<float>(building.level - 1) / static_cast<float>(StagesOf(item) - 1);
    // Of 4 stages, level 2 has share 1/3, and 1.33 rounds to 1, giving picture 2. Level 3 has 2/3,
    // and 2.67 rounds to 3, giving picture 4.
    return 1 + static_cast<int>(std::lround(share * (Attraction::lastStage - 1)));
}

void Plot::Show(std::shared_ptr<const SectionLook> section, const Rules::SectionItem& item,
                const Rules::Building& building) {
    growth.Stop();
    look = std::move(section);
    Put(item, building);
}

void Plot::Put(const Rules::SectionItem& item, const Rules::Building& building) {
    const bool isDamaged = !building.isHealthy;
    // Damage goes before the level, so a damaged building looks damaged at whatever stage it is.
    const State state = isDamaged ? State::Damaged : building.level == 0 ? State::Planned : State::Standing;
    const int stage = PictureOf(item, building);
    attraction->Show(look, item.index, stage, state);
    whenDamaged->SetActive(isDamaged);
    // What has just been begun is little more than half as high as when it is complete.
    const float height = 0.6f + 0.1f * static_cast<float>(stage - 1);
    // Gives 0.6 at stage 1 and 1 at stage 5, so that the cracks and smoke fit the height of the
    // drawing.
    wreck->SetLocalScale({height, height, 1});
    // An item with a single stage has no progress to count, and shows no stars.
    whenBuilt->SetActive(building.level > 0 && StagesOf(item) > 1);
    stars->Show(building.Worth(), StagesOf(item));
}

void Plot::ShowPrice(int coins, bool isPayable) {
    price->SetActive(coins > 0 && isPayable);
    dearPrice->SetActive(coins > 0 && !isPayable);
    (isPayable ? price : dearPrice)->GetInChildren<Engine::Label>(true)->SetText(PriceText(coins));
}

std::string Plot::PriceText(int coins) {
    const std::string& language = Engine::TextStyles::Current().language;
    if (coins < 1000) return std::to_string(coins);
    // 3000 divides evenly as an integer; 2500 needs the division by 1000.0 to keep its half.
    return coins % 1000 == 0 ? Engine::FormatFor(language, "{0:N0}K", coins / 1000)
                             : Engine::FormatFor(language, "{0:N1}K", coins / 1000.0);
}

Engine::Vec2 Plot::Middle() const {
    constexpr float height = 130;
    // The height shrinks with the plot: at a scale of 0.5 the middle lies 65 above its position,
    // not 130.
    return (Object().LocalPosition() + Engine::Vec3(0, height) * Object().LocalScale().y).Flat();
}

void Plot::Build(const Rules::SectionItem& item, const Rules::Building& building) {
    growth.Stop();
    // Asked for before the shrinking starts, which gives the new picture that time to arrive.
    look->Expect(item.index, PictureOf(item, building));
    growth = Start(Grow(item, building));
}

void Plot::Break(const Rules::SectionItem& item, const Rules::Building& building) {
    // A Grow that is still waiting would otherwise wake up and put its older, healthy state over
    // the damage.
    growth.Stop();
    Put(item, building);
    PlayAnew(*crash);
    attraction->Object().GetOrAdd<Engine::Pulse>().Play(recoil);
}

void Plot::ShowAttacker(const std::string& picture) {
    attacker->SetActive(!picture.empty());
    attackerPicture->Show(picture);
}

// Takes copies, because the routine goes on after the caller's references may have ended.
Engine::Routine Plot::Grow(Rules::SectionItem item, Rules::Building building) {
    // Read before Put, which sets whenDamaged to the new state and so wipes out the trace of a
    // repair.
    const bool isRepair = whenDamaged->IsActiveSelf();
    const bool isComplete = building.level == StagesOf(item);
    PlaySFX(isRepair ? "sfx_ui_build_fix" : "sfx_ui_build_construct");
    auto& size = attraction->Object().GetOrAdd<Engine::Pulse>();
    size.Play(shrink);
    PlayAnew(*bang);
    co_await Engine::Seconds(secondsToShrink);
    Put(item, building);
    size.Play(burst);
    Engine::Motion::Pop(*whenBuilt, 0.25f);
    if (!isComplete) co_return;
    PlaySFX("sfx_ui_btn_building_final_upgrade");
    PlayAnew(*finale);
}

}  // namespace Game
