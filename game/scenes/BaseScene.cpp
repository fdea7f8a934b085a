/*
 * Makes a scene the current one when it is created, gives it a popup stack and opens popups by
 * name, either through that stack or as legacy popups made here.
 */
#include "game/scenes/BaseScene.h"

#include "engine/core/Journal.h"

namespace Game {

void BaseScene::WhenCreated() {
    CurrentScene = this;
    // A scene without a uiCanvas shows its popups under its own object.
    Engine::SceneObject& popupCanvas = uiCanvas ? *uiCanvas : Object();
    popupStack = std::make_unique<PopupStack>(
        popupCanvas, [this](Popup& popup) { popup.SetParentScene(*this); }, popupBackgroundPanelPrefab);
}

void BaseScene::OpenDialog(const std::string& name) {
    if (!OpenPopup(name))
        Engine::LogWarning("[Popup Button] The popup is not ready to be displayed. '" + name + "'");
}

Popup* BaseScene::OpenPopupLegacy(const std::string& name, const std::function<void(Popup&)>& onOpened,
                                  bool v2) {
    const Engine::Template<Popup> dialog(name);
    // The template is asked before a copy is made, so a refusal leaves no object behind.
    if (!dialog->CanOpen()) return nullptr;
    Engine::Breadcrumb("Opening Legacy Popup:" + name);
    dialog->SetParentScene(*this);
    const Engine::Handle<Engine::SceneObject>& wanted = v2 ? canvasV2 : canvas;
    Popup& opened = dialog.Make(wanted ? wanted.Get() : uiCanvas.Get());
    opened.SetParentScene(*this);
    // Runs before the push, so the caller can fill the popup before the stack gets it.
    if (onOpened) onOpened(opened);
    popupStack->PushLegacyPopup(opened);
    return &opened;
}

}  // namespace Game
