#include "game/startup/Startup.h"

#include "engine/frame/Runtime.h"
#include "game/GameComponents.h"
#include "game/scenes/SceneCommands.h"

namespace Game {

void Prepare(Engine::Runtime& runtime) {
    RegisterGameComponents(runtime.componentTypes);
    runtime.templates.Make("sound/AudioManager").KeepAcrossScenes();
}

void AddCommands(Engine::Drive& drive) { AddSceneCommands(drive); }

}  // namespace Game
