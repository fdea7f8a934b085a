#pragma once

#include <concepts>
#include <functional>
#include <memory>
#include <string>

#include "game/scenes/PopupStack.h"

namespace Game {

// The base of what controls a scene: it knows the scene's canvases and opens its dialogs.
class BaseScene : public Engine::Component {
public:
    static auto Fields() {
        return Engine::Members<&BaseScene::canvas, &BaseScene::canvasV2, &BaseScene::uiCanvas,
                               &BaseScene::popupBackgroundPanelPrefab>();
    }
    static auto Operations() { return Engine::Members<&BaseScene::CloseCurrentPopup>(); }

    BaseScene() = default;
    BaseScene(Engine::SceneObject& uiCanvas,
              Engine::Template<PopupBlockingPanelController> popupBackgroundPanelPrefab)
        : uiCanvas(uiCanvas),
          popupBackgroundPanelPrefab(std::move(popupBackgroundPanelPrefab)) {}

    // The controller that was created last.
    static inline Engine::Handle<BaseScene> CurrentScene;

    virtual std::string Name() const { return "Base Scene"; }
    Engine::SceneObject* UiCanvas() const { return uiCanvas.Get(); }
    PopupStack& Popups() { return *popupStack; }

    // Opens a dialog; `onOpened` sets it up before its first frame. None when the dialog refused.
    template <std::derived_from<Popup> T>
    T* OpenPopup(T& popupPrefab, const std::function<void(T&)>& onOpened = {}) {
        // The original knows its scene too, so that a copy has it from its creation on.
        popupPrefab.SetParentScene(*this);
        const auto setUp = [&](Popup& opened) {
            if (onOpened) onOpened(static_cast<T&>(opened));
        };
        return static_cast<T*>(popupStack->OpenPopup(popupPrefab, setUp));
    }
    template <class T>
    T* OpenPopup(const Engine::Template<T>& popupPrefab, const std::function<void(T&)>& onOpened = {}) {
        return OpenPopup(*popupPrefab, onOpened);
    }
    void CloseCurrentPopup() { popupStack->CloseTopPopup(); }

    // Subclasses that override it call it first.
    void WhenCreated() override;

private:
    Engine::Handle<Engine::SceneObject> canvas, canvasV2, uiCanvas;
    Engine::Template<PopupBlockingPanelController> popupBackgroundPanelPrefab;
    std::unique_ptr<PopupStack> popupStack;
};

}  // namespace Game
