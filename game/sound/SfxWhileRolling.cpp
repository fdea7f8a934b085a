#include "game/sound/SfxWhileRolling.h"

#include <utility>

#include "engine/ui/motion/RollingNumber.h"
#include "game/sound/Sfx.h"

namespace Game {

void SfxWhileRolling::EveryFrame() {
    const auto* number = Get<Engine::RollingNumber>();
    Hear(number && number->IsRolling());
}

void SfxWhileRolling::WhenDisabled() { Hear(false); }

void SfxWhileRolling::Hear(bool rolls) {
    if (std::exchange(isPlaying, rolls) == rolls) return;
    if (rolls) {
        PlaySFX(loop);
    } else {
        StopAllOfSFX(loop);
    }
}

}  // namespace Game
