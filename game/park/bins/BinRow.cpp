#include "game/park/bins/BinRow.h"

#include <utility>

#include "engine/animation/Tweens.h"
#include "engine/ui/UiRect.h"
#include "game/state/GlobalManager.h"

namespace Game {

void BinRow::WhenCreated() {
    place = Engine::UiRect::Of(Object())->AnchoredPosition();
    Object().SetActive(GlobalManager::Instance().playerData.newUserFtueComplete.Get() != 0);
}

void BinRow::Fly(bool isIn) {
    if (std::exchange(isShown, isIn) == isIn) return;
    constexpr float seconds = 0.35f, way = 420;
    const auto move = [this](float height) {
        Engine::UiRect::Of(Object())->SetAnchoredPosition(place + Engine::Vec2{0, height});
    };
    Engine::Tweens::Current()
        .Value(isIn ? way : 0, isIn ? 0 : way, seconds, move, this)
        .Ease(isIn ? Engine::Easing::OutBack : Engine::Easing::InBack);
}

void BinRow::SetBinsState(bool areVisible) {
    for (const auto& bin : bins) {
        if (bin->IsOpen()) bin->Object().SetActive(areVisible);
    }
}

}  // namespace Game
