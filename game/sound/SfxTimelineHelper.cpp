#include "game/sound/SfxTimelineHelper.h"

#include "game/sound/Sfx.h"

namespace Game {

void SfxTimelineHelper::PlaySfx(const std::string& sfxKey) { PlaySFX(sfxKey); }

}  // namespace Game
