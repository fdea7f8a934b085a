#include "game/GameComponents.h"

#include "game/level/LevelComponents.h"
#include "game/scenes/SceneComponents.h"
#include "game/sound/SoundComponents.h"

namespace Game {

void RegisterGameComponents(Engine::ComponentTypes& types) {
    Rivoze::Source::Match3::RegisterLevelComponents(types);
    RegisterSceneComponents(types);
    RegisterSoundComponents(types);
}

}  // namespace Game
