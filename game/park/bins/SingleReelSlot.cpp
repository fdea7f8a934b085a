#include "game/park/bins/SingleReelSlot.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/animation/Tweens.h"
#include "engine/async/Waits.h"
#include "engine/ui/UiRect.h"
#include "game/utils/NumberLocalizationExtensions.h"

namespace Game {

using Rivoze::Global::Scripts::Utils::NumberLocalizationExtensions;

void SingleReelSlot::SetPrizes(std::vector<int> amounts) {
    prizes = std::move(amounts);
    TurnTo(0);
}

int SingleReelSlot::PrizeAt(int place) const {
    const int count = static_cast<int>(prizes.size());
    return prizes[static_cast<std::size_t>((place % count + count) % count)];
}

int SingleReelSlot::Prize() const { return PrizeAt(static_cast<int>(std::lround(position))); }

Engine::Routine SingleReelSlot::SpinReel(int prize) {
    // It goes on from where it stands for as long as a spin takes, and then to the next such prize.
    int stop = static_cast<int>(std::lround(position + spinTime * reelSpeed));
    while (PrizeAt(stop) != prize) ++stop;

    const auto turn = [this](float to) { TurnTo(to); };
    Engine::Tweens& tweens = Engine::Tweens::Current();
    constexpr float windUpSeconds = 0.2f, windUp = 0.5f;
    tweens.Value(position, position - windUp, windUpSeconds, turn, this).Ease(Engine::Easing::OutSine);
    co_await Engine::Seconds(windUpSeconds);
    tweens.Value(position, static_cast<float>(stop), spinTime, turn, this).Ease(Engine::Easing::OutCubic);
    co_await Engine::Seconds(spinTime);
    TurnTo(static_cast<float>(stop));
}

void SingleReelSlot::TurnTo(float newPosition) {
    position = newPosition;
    const int lowest = static_cast<int>(std::lround(position)) - static_cast<int>(symbols.size()) / 2;
    for (int i = 0; i < static_cast<int>(symbols.size()); ++i) {
        const auto place = static_cast<std::size_t>(i);
        const float steps = static_cast<float>(lowest + i) - position;
        const float angle =
            std::clamp(steps * degreesBetween, -90.0f, 90.0f) * std::numbers::pi_v<float> / 180;
        symbols[place]->SetText(
            NumberLocalizationExtensions::LocalizeIntegralNoDecimals(PrizeAt(lowest + i)));
        // Towards the edges the rim turns away.
        Engine::SceneObject& object = *Object().Children()[place];
        Engine::UiRect::Of(object)->SetAnchoredPosition({0, radius * std::sin(angle)});
        object.SetLocalScale({0.5f + 0.5f * std::cos(angle), std::cos(angle), 1});
    }
}

}  // namespace Game
