#include "game/sound/SoundCustomEvent.h"

#include "game/sound/Sfx.h"

namespace Game {

void SoundCustomEvent::WhenEnabled() {
    After(delayToTriggerSfx, [this] { TriggerSfx(); });
}

void SoundCustomEvent::WhenDisabled() {
    DropDelayed();
    StopAllOfSFX(eventRef);
}

void SoundCustomEvent::TriggerSfx() { PlaySFX(eventRef); }

}  // namespace Game
