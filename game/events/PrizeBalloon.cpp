#include "game/events/PrizeBalloon.h"

#include <algorithm>

#include "engine/ui/Input.h"
#include "game/scenes/BaseScene.h"
#include "protocol/reward.pb.h"

namespace Game {

void PrizeBalloon::Show(const protos::ChestData& chest, const Engine::SceneObject& prize) {
    // The touch that took it away was a tap on its own chest.
    if (last && last->shownPrize.Get() == &prize) return;
    const Engine::Template<PrizeBalloon> looks("events/PrizeBalloon");
    PrizeBalloon& shown = looks.Make(BaseScene::CurrentScene->UiCanvas());
    last = shown;
    shown.shownPrize = prize;
    for (const protos::PlayerAward& award : chest.content())
        shown.content.Make(&shown.balloon->Object()).SetupReward(award);
}

void PrizeBalloon::Show(const protos::PlayerAwards& contents, const Engine::SceneObject& prize) {
    protos::ChestData opened;
    for (const protos::PlayerAward& award : contents.awards()) {
        if (award.has_chest_data()) {
            opened.mutable_content()->MergeFrom(award.chest_data().content());
        } else {
            *opened.add_content() = award;
        }
    }
    Show(opened, prize);
}

void PrizeBalloon::FirstFrame() {
    if (!shownPrize) return Object().Destroy();
    const auto prize = Engine::UiRect::Of(*shownPrize)->WorldCorners();
    Object().SetPosition(Engine::Mix(prize[1], prize[2], 0.5f));
    // Within the screen, while the pointer stays.
    const auto screen = Engine::UiRect::Of(Object())->Parent()->WorldCorners();
    const auto area = balloon->WorldCorners();
    const float out = std::max(0.0f, screen[0].x - area[0].x) - std::max(0.0f, area[3].x - screen[3].x);
    balloon->Object().SetPosition(balloon->Object().Position() + Engine::Vec3{out, 0, 0});
}

void PrizeBalloon::EveryFrame() {
    // Its page may have closed by itself.
    if (!shownPrize) return Object().Destroy();
    if (!balloon->Object().IsActiveSelf() || !Engine::Input::Current().PressBegan()) return;
    balloon->Object().SetActive(false);
    pointer->Object().SetActive(false);
    After(0.5f, [this] { Object().Destroy(); });
}

}  // namespace Game
