#include "game/startup/StartupComponents.h"

#include "engine/scene/Templates.h"
#include "game/scenes/BaseScene.h"
#include "game/startup/CoasterTrain.h"
#include "game/startup/LoadingView.h"
#include "game/startup/ServerDialogs.h"
#include "game/startup/TitleScene.h"

namespace Game {

void RegisterStartupComponents(Engine::ComponentTypes& types) {
    types.AddAll<CoasterTrain, LoadingView, ServerDialogs, TitleScene>();
}

}  // namespace Game
