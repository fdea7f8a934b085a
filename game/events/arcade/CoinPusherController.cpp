#include "game/events/arcade/CoinPusherController.h"

#include <algorithm>
#include <cmath>

#include "game/sound/Sfx.h"

namespace Game {

void CoinPusherController::WhenEnabled() {
    SolidBox::WhenEnabled();
    Space().stepping.Subscribe(Engine::Handle<CoinPusherController>(*this), [this](float seconds) {
        MoveTo(Place() + Engine::Vec3{0, 0, pushing ? -speed : speed} * seconds);
        CheckPulling();
    });
}

void CoinPusherController::CheckPulling() {
    if (pushing && Place().z < pushPosition) {
        pushing = false;
    } else if (!pushing && Place().z > pullPosition) {
        pushing = true;
        PlaySFX(strokeSounds.at(static_cast<std::size_t>(Space().pace - 1)));
    }
}

void CoinPusherController::BeginBehind(const std::vector<CoinController*>& coins) {
    float front = pushPosition;
    for (const CoinController* coin : coins) {
        const Engine::Vec3 at = coin->Place();
        if (at.y > to.y) continue;
        // As far back as the disc reaches.
        const float up = std::abs(coin->Turn().Turn({0, 1, 0}).y),
                    lean = std::sqrt(std::max(0.0f, 1 - up * up));
        front = std::max(front, at.z + coin->radius * up + coin->height / 2 * lean);
    }
    JumpTo({Place().x, Place().y, std::min(front, pullPosition)});
    pushing = false;
}

}  // namespace Game
