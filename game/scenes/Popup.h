#pragma once

#include <stdexcept>
#include <string>

#include "engine/animation/Animator.h"
#include "engine/core/Event.h"
#include "engine/scene/DataEvent.h"
#include "game/scenes/PopupBlockingPanelController.h"

namespace Game {

class BaseScene;

// What becomes of a dialog's object when it has closed, and how it is shown when it opens again.
enum class PopupCloseBehavior {
    Destroy,  // gone; each opening makes a new one
    Disable,  // hidden, and shown again
    Custom,   // the dialog's own way
};

// The base of every dialog. Opened with `BaseScene::OpenPopup`, it plays its animator's state "Open", and
// "Close" when it is closed. Its buttons take no taps while it comes and goes, if its object has a
// CanvasGroup.
class Popup : public Engine::Component {
public:
    static auto Fields() {
        return Engine::Members<&Popup::closeBehavior, &Popup::openSfxKey, &Popup::ignoreOpenSfx,
                               &Popup::closeSfxKey, &Popup::ignoreCloseSfx, &Popup::onOpen, &Popup::onClose,
                               Engine::Optional(&Popup::parentScene)>();
    }
    static auto Operations() {
        return Engine::Members<&Popup::OpenDialog, &Popup::Close, &Popup::SnapClose>();
    }

    // Asked before it is opened: there may be nothing to show just now.
    virtual bool CanOpen() const { return true; }
    void Open(int stackLevel);
    void Close();
    // Ends it at once, without animation or sound.
    void SnapClose() { DoCloseTerminationBehavior(); }
    bool IsOpen() const { return open; }
    bool IsClosing() const { return isClosing; }
    // Ends when the dialog has closed, or at once where none could open:
    //
    //     co_await Popup::UntilClosed(letter);
    static Engine::Routine UntilClosed(Engine::Handle<Popup> dialog);

    PopupCloseBehavior CloseBehavior() const { return closeBehavior; }
    // Whether the scene behind it is dimmed and can't be touched while it is open.
    virtual bool RequiresBackgroundPanelBlock() const { return true; }

    void SetParentScene(BaseScene& scene);
    // The scene that opened it. A dialog asks for the kind of scene that it was made for, and fails with an
    // error anywhere else.
    template <class T>
    T& Scene() const {
        if (T* scene = FindScene<T>()) return *scene;
        throw std::logic_error("'" + Object().Name() + "' was opened in a scene that it wasn't made for");
    }
    template <class T>
    T* FindScene() const {
        return dynamic_cast<T*>(parentScene.Get());
    }
    // Opens another above it.
    void OpenDialog(const std::string& name);

    // Set in data, or by whoever opens it.
    Engine::DataEvent onOpen, onClose;
    // It has come in, and takes taps from now on.
    Engine::Event<> onOpened;
    // It has closed, or its object has left play. May come more than once.
    Engine::Event<Popup&> onGone;
    // It is the topmost again, as the one above it has closed.
    Engine::Event<> onUncovered;

    // Subclasses that override these call them.
    void WhenCreated() override;
    void WhenDisabled() override { onGone(*this); }
    void WhenDestroyed() override { onGone(*this); }

protected:
    virtual void CustomOpenBehavior() {}
    virtual void CustomCloseBehavior() {}

private:
    void SetInteractable(bool interactable);
    void DoOpenBehavior();
    void DoCloseTerminationBehavior();
    static Engine::Task<> AnimatorOpenSequence(Engine::Handle<Popup> self);
    static Engine::Task<> AnimatorCloseSequence(Engine::Handle<Popup> self);

    Engine::Handle<Component> parentScene;
    Engine::Handle<Engine::Animator> animator;
    PopupCloseBehavior closeBehavior = PopupCloseBehavior::Destroy;
    // Dims the dialogs below, when this one opens above others.
    Engine::Handle<PopupBlockingPanelController> blockingPanel;
    bool usingBlockingPanel = false;
    bool open = false, isClosing = false;
    int openings = 0;  // tells what began in an earlier one

    std::string openSfxKey, closeSfxKey;
    bool ignoreOpenSfx = false, ignoreCloseSfx = false;
};

}  // namespace Game
