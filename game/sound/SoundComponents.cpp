#include "game/sound/SoundComponents.h"

#include "engine/scene/Templates.h"
#include "game/sound/AudioManager.h"
#include "game/sound/SfxButtonComponent.h"
#include "game/sound/SfxTimelineHelper.h"
#include "game/sound/SfxWhileRolling.h"
#include "game/sound/SoundBankComponent.h"
#include "game/sound/SoundCustomEvent.h"
#include "game/sound/SoundSettings.h"
#include "game/sound/VibrationHelper.h"

namespace Game {

void RegisterSoundComponents(Engine::ComponentTypes& types) {
    types.AddAll<AudioManager, SfxButtonComponent, SfxTimelineHelper, SfxWhileRolling, SoundBankComponent,
                 SoundCustomEvent, SoundSettings, VibrationHelper>();
}

}  // namespace Game
