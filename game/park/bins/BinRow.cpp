#include "game/park/bins/BinRow.h"

#include <utility>

#include "engine/animation/Tweens.h"
#include "engine/ui/UiRect.h"
#include "game/park/Park.h"
#include "game/state/AllBuilt.h"

namespace Game {

void BinRow::WhenCreated() {
    place = Engine::UiRect::Of(Object())->AnchoredPosition();
    Park& park = Park::Instance();
    for (Engine::Event<>* change : {&park.movedOn, &park.replaced})
        change->Subscribe(Engine::Handle<BinRow>(this), [this] { ComeOrGo(); });
    ComeOrGo();
}

void BinRow::ComeOrGo() {
    const GlobalManager& game = GlobalManager::Instance();
    Object().SetActive(game.playerData.newUserFtueComplete.Get() != 0 && !HasBuiltAll());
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
