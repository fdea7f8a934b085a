#include "game/sound/VibrationHelper.h"

#include <utility>

#include "engine/audio/Haptics.h"

namespace Game {

using Engine::Haptic;
using Engine::Haptics;

void VibrationHelper::WhenEnabled() {
    vibrationThrottle.Stop();
    vibrationThrottle = Start(Throttle());
}

Engine::Routine VibrationHelper::Throttle() {
    while (true) {
        co_await Engine::EndOfFrame();
        if (std::exchange(triggerVibrateHeavy, false)) {
            Haptics::Current().Play(Haptic::HeavyImpact);
        } else if (std::exchange(triggerVibrateMedium, false)) {
            Haptics::Current().Play(Haptic::MediumImpact);
        } else if (std::exchange(triggerVibrateLight, false)) {
            Haptics::Current().Play(Haptic::LightImpact);
        }
    }
}

}  // namespace Game
