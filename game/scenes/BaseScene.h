#pragma once

#include <concepts>
#include <functional>
#include <memory>
#include <stdexcept>
#include <string>

#include "game/scenes/PopupStack.h"

namespace Game {

// The base of what controls a scene: it knows the scene's canvases and opens its dialogs.
class BaseScene : public Engine::Component {
public:
    static auto Fields() {
        using Self = BaseScene;
        return Engine::Members<Engine::Optional(&Self::canvas), Engine::Optional(&Self::canvasV2),
                               &Self::uiCanvas, &Self::popupBackgroundPanelPrefab>();
    }
    static auto Operations() {
        return Engine::Members<&BaseScene::OpenDialog, &BaseScene::CloseCurrentPopup>();
    }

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

    // Opens the dialog of that template; `onOpened` sets it up before its first frame. None when it can't
    // open now, and an error when it is of another class.
    template <std::derived_from<Popup> T = Popup>
    T* OpenPopup(const std::string& name, const std::function<void(T&)>& onOpened = {}) {
        const Engine::Template<Popup> dialog(name);
        if (!dynamic_cast<T*>(&*dialog))
            throw std::logic_error("'" + name + "' is no " + std::string(Engine::Detail::SpelledType<T>()));
        const auto setUp = [&](Popup& opened) {
            if (onOpened) onOpened(static_cast<T&>(opened));
        };
        return static_cast<T*>(popupStack->OpenPopup(dialog, setUp));
    }
    // The same for a button in data: "/Interface:OpenDialog=settings/LanguageSelection".
    void OpenDialog(const std::string& name);
    // Among the elements of `canvas`, or of `canvasV2`, so that others may lie above it. Nothing is dimmed.
    Popup* OpenPopupLegacy(const std::string& name, const std::function<void(Popup&)>& onOpened = {},
                           bool v2 = false);
    void CloseCurrentPopup() { popupStack->CloseTopPopup(); }

    // Subclasses that override it call it first.
    void WhenCreated() override;

private:
    Engine::Handle<Engine::SceneObject> canvas, canvasV2, uiCanvas;
    Engine::Template<PopupBlockingPanelController> popupBackgroundPanelPrefab;
    std::unique_ptr<PopupStack> popupStack;
};

}  // namespace Game
