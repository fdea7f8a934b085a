#include "game/scenes/BaseScene.h"

namespace Game {

void BaseScene::WhenCreated() {
    CurrentScene = this;
    Engine::SceneObject& popupCanvas = uiCanvas ? *uiCanvas : Object();
    popupStack = std::make_unique<PopupStack>(
        popupCanvas, [this](Popup& popup) { popup.SetParentScene(*this); }, popupBackgroundPanelPrefab);
}

}  // namespace Game
