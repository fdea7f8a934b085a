#include "game/sound/SoundCustomEvent.h"

#include "game/sound/Sfx.h"

namespace Game {

void SoundCustomEvent::WhenEnabled() {
    Call([this] { TriggerSfx(); }, delayToTriggerSfx);
}

void SoundCustomEvent::WhenDisabled() {
    StopCalls();
    StopAllOfSFX(eventRef);
}

void SoundCustomEvent::TriggerSfx() { PlaySFX(eventRef); }

}  // namespace Game
