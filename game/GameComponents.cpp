/*
 * Passes one registry through the registration functions of the game's parts, each of which is
 * called once and adds its own types.
 */
#include "game/GameComponents.h"

#include "game/editor/EditorComponents.h"
#include "game/level/LevelComponents.h"
#include "game/park/ParkComponents.h"
#include "game/scenes/SceneComponents.h"
#include "game/sound/SoundComponents.h"
#include "game/startup/StartupComponents.h"
#include "localization/LocalizationComponents.h"
#include "metrics/development/VellocDevelopmentTools.h"

namespace Game {

// Names without a namespace are looked up from inside Game, so functions that live elsewhere are
// spelled out in full.
void RegisterGameComponents(Engine::ComponentTypes& types) {
    Rivoze::Source::Match3::RegisterEditorComponents(types);
    Rivoze::Source::Match3::RegisterLevelComponents(types);
    RegisterParkComponents(types);
    RegisterSceneComponents(types);
    RegisterSoundComponents(types);
    RegisterStartupComponents(types);
    Vuderaz::Graphics::RegisterMetricsComponents(types);
    Vuderaz::Localization::RegisterLocalizationComponents(types);
}

}  // namespace Game
