#include "game/park/bins/SingleReelSlot.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/animation/Tweens.h"
#include "engine/async/Waits.h"
#include "engine/ui/UiRect.h"
#include "game/ui/NumberText.h"

namespace Game {

void SingleReelSlot::SetPrizes(std::vector<int> amounts) {
    prizes = std::move(amounts);
    TurnTo(0);
}

int SingleReelSlot::PrizeAt(int place) const {
    const int count = static_cast<int>(prizes.size());
    return prizes[static_cast<std::size_t>((place % count + count) % count)];
}

int SingleReelSlot::Prize() const { return PrizeAt(static_cast<int>(std::lround(position))); }

Engine::Routine SingleReelSlot::SpinToPrize(int prize) {
    return SpinReel(static_cast<int>(std::ranges::find(prizes, prize) - prizes.begin()));
}

Engine::Routine SingleReelSlot::SpinReel(int stop) {
    const int count = static_cast<int>(prizes.size());
    if (stop < 0 || stop >= count) stop = 0;
    // It goes on from where it stands for as long as a spin takes, and then to the next such stop.
    int end = static_cast<int>(std::lround(position + spinTime * reelSpeed));
    while ((end % count + count) % count != stop) ++end;

    constexpr float windUp = 0.5f, bounce = 0.35f;
    const struct {
        float to, seconds;
        Engine::Easing easing;
    } moves[] = {{position - windUp, 0.2f, Engine::Easing::OutSine},
                 {static_cast<float>(end) + bounce, spinTime, Engine::Easing::OutCubic},
                 {static_cast<float>(end), 0.2f, Engine::Easing::InOutSine}};
    for (const auto& move : moves) {
        const auto turn = [this](float to) { TurnTo(to); };
        turning =
            Engine::Tweens::Current().Value(position, move.to, move.seconds, turn, this).Ease(move.easing);
        while (Engine::Tweens::Current().IsRunning(turning)) co_await Engine::NextFrame();
        if (position != move.to) co_return;  // it was reset
    }
}

void SingleReelSlot::Reset() {
    Engine::Tweens::Current().Cancel(turning);
    TurnTo(0);
}

void SingleReelSlot::TurnTo(float newPosition) {
    position = newPosition;
    const int lowest = static_cast<int>(std::lround(position)) - static_cast<int>(symbols.size()) / 2;
    for (int i = 0; i < static_cast<int>(symbols.size()); ++i) {
        const auto place = static_cast<std::size_t>(i);
        const float steps = static_cast<float>(lowest + i) - position;
        const float angle =
            std::clamp(steps * degreesBetween, -90.0f, 90.0f) * std::numbers::pi_v<float> / 180;
        symbols[place]->SetText(NumberText(PrizeAt(lowest + i)));
        // Towards the edges the rim turns away.
        Engine::SceneObject& object = *Object().Children()[place];
        Engine::UiRect::Of(object)->SetAnchoredPosition({0, radius * std::sin(angle)});
        object.SetLocalScale({0.5f + 0.5f * std::cos(angle), std::cos(angle), 1});
    }
}

}  // namespace Game
