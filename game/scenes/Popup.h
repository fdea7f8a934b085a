#pragma once

#include <string>

#include "engine/animation/Animator.h"
#include "engine/core/Event.h"
#include "engine/scene/DataEvent.h"
#include "game/scenes/GenericPopupBase.h"
#include "game/scenes/IPopup.h"
#include "game/scenes/PopupBlockingPanelController.h"

namespace Game {

// The base of every dialog. Opened with `BaseScene::OpenPopup`, it plays its animator's state "Open", and
// "Close" when it is closed; both are handed to a body where it has one.
//
// Its buttons take no taps while it comes and goes, if its object has a CanvasGroup.
//
// A dialog that can't open just now overrides `Open` and returns without calling the base.
class Popup : public Engine::Component, public IPopup {
public:
    static auto Fields() {
        return Engine::Members<&Popup::closeBehavior, &Popup::genericPopupBase, &Popup::blockingPanel,
                               &Popup::openSfxKey, &Popup::ignoreOpenSfx, &Popup::closeSfxKey,
                               &Popup::ignoreCloseSfx, &Popup::onOpen, &Popup::onClose,
                               &Popup::parentScene>();
    }
    static auto Operations() { return Engine::Members<&Popup::Close, &Popup::SnapClose>(); }

    // Asked before a button opens it.
    virtual bool CanOpen() const { return true; }
    void Open(int stackLevel) override;
    void Close() override;
    // Ends it at once, without animation or sound.
    void SnapClose() { DoCloseTerminationBehavior(); }
    bool IsOpen() const { return open; }
    bool IsClosing() const { return isClosing; }

    PopupCloseBehavior CloseBehavior() const override { return closeBehavior; }
    void SetParentScene(BaseScene& scene) override;

    // Set in data, or by whoever opens it.
    Engine::DataEvent onOpen, onClose;
    // It has come in, and takes taps from now on.
    Engine::Event<> onOpened;

    // Subclasses that override these call them.
    void WhenCreated() override;
    void WhenDisabled() override;
    void WhenDestroyed() override;

protected:
    virtual void CustomOpenBehavior() {}
    virtual void CustomCloseBehavior() {}

    Engine::Handle<BaseScene> parentScene;
    Engine::Handle<Engine::Animator> animator;

private:
    void SetInteractable(bool interactable);
    void DoOpenBehavior();
    void DoCloseTerminationBehavior();
    static Engine::Task<> AnimatorOpenSequence(Engine::Handle<Popup> self);
    static Engine::Task<> AnimatorCloseSequence(Engine::Handle<Popup> self);

    PopupCloseBehavior closeBehavior = PopupCloseBehavior::Destroy;
    Engine::Handle<GenericPopupBase> genericPopupBase;
    // Dims the dialogs below, when this one opens above others.
    Engine::Handle<PopupBlockingPanelController> blockingPanel;
    bool usingBlockingPanel = false;
    bool open = false, isClosing = false;

    std::string openSfxKey, closeSfxKey;
    bool ignoreOpenSfx = false, ignoreCloseSfx = false;
};

}  // namespace Game
