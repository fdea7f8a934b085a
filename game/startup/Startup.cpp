#include "game/startup/Startup.h"

#include "engine/frame/Runtime.h"
#include "game/scenes/BaseScene.h"
#include "game/scenes/SceneCommands.h"
#include "game/scenes/SceneComponents.h"
#include "game/sound/SoundComponents.h"
#include "game/startup/CoasterTrain.h"
#include "game/startup/SoundSettingsPopup.h"
#include "localization/LocalizationComponents.h"

namespace Game {

void Prepare(Engine::Runtime& runtime) {
    Vuderaz::Localization::RegisterLocalizationComponents(runtime.componentTypes);
    RegisterSceneComponents(runtime.componentTypes);
    RegisterSoundComponents(runtime.componentTypes);
    runtime.componentTypes.AddAll<CoasterTrain, SoundSettingsPopup>();
    runtime.templates.Make("sound/AudioManager").KeepAcrossScenes();
}

void AddCommands(Engine::Drive& drive) { AddSceneCommands(drive); }

}  // namespace Game
