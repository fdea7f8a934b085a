#include "game/scenes/SceneComponents.h"

#include "engine/scene/Templates.h"
#include "game/scenes/AnimatorAnimatedTransitionController.h"
#include "game/scenes/BaseScene.h"
#include "game/scenes/IntroOutroAnimatorsAnimatedTransitionController.h"
#include "game/scenes/PersistentAnimatedTransitionController.h"
#include "game/scenes/PopupBlockingPanelController.h"
#include "game/scenes/SceneTransition.h"
#include "game/scenes/SetFps.h"
#include "game/scenes/TimelineOrchestrator.h"

namespace Game {

void RegisterSceneComponents(Engine::ComponentTypes& types) {
    types.AddAll<Popup, PopupBlockingPanelController>();
    types.AddAll<BaseScene, SceneTransition, SetFps, TimelineOrchestrator>();
    types.AddAll<AnimatorAnimatedTransitionController, IntroOutroAnimatorsAnimatedTransitionController,
                 PersistentAnimatedTransitionController>();
}

}  // namespace Game
