#include "game/scenes/SceneTransition.h"

#include "game/scenes/Transition.h"

namespace Rivoze::Source::Scenes {

void SceneTransition::PerformTransition() { Transition::LoadLevel(sceneReference, duration, color); }

}  // namespace Rivoze::Source::Scenes
