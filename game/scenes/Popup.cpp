/*
 * Leads a dialog through opening and closing. `Open` applies the opening behavior, raises `onOpen`
 * and starts the animation, after which taps are let in. `Close` plays the way out and ends in
 * `DoCloseTerminationBehavior`, which tells the listeners before the object is removed or hidden.
 * The sequences run on their own while the dialog may be closed, reopened or destroyed, so after
 * the wait they check the handle, and `openings` to tell one opening from the next.
 */
#include "game/scenes/Popup.h"

#include <utility>

#include "engine/animation/AnimatorAsyncExtensions.h"
#include "engine/ui/CanvasGroup.h"
#include "game/scenes/BaseScene.h"
#include "game/sound/Sfx.h"

namespace Game {

using Engine::Handle;
using Engine::Task;
using Engine::WaitPhase;
namespace AnimatorAsyncExtensions = Engine::AnimatorAsyncExtensions;

void Popup::WhenCreated() {
    animator = Get<Engine::Animator>();
    // What lies below isn't in play yet.
    constexpr bool inactiveToo = true;
    if (!blockingPanel) blockingPanel = Object().GetInChildren<PopupBlockingPanelController>(inactiveToo);
}

// Looks once a frame. A destroyed dialog ends the loop by its empty handle, a kept one by
// `IsOpen`.
Engine::Routine Popup::UntilClosed(Engine::Handle<Popup> dialog) {
    while (dialog && dialog->IsOpen()) co_await Engine::NextFrame();
}

void Popup::SetParentScene(BaseScene& scene) { parentScene = scene; }

void Popup::OpenDialog(const std::string& name) { Scene<BaseScene>().OpenPopup(name); }

void Popup::Open(int stackLevel) {
    open = true;
    isClosing = false;
    // A closing begun at 1 that wakes after a reopening finds 2 here and leaves the dialog alone.
    ++openings;
    // A second tap on what opened it must not press what comes up below the finger.
    SetInteractable(!animator);
    if (stackLevel > 0 && blockingPanel) {
        blockingPanel->FadeIn();
        usingBlockingPanel = true;
    }
    DoOpenBehavior();
    onOpen();
    if (animator) AnimatorOpenSequence(this);
    if (!ignoreOpenSfx) PlaySFX(openSfxKey.empty() ? "sfx_ui_menu_level_open" : openSfxKey);
}

void Popup::SetInteractable(bool interactable) {
    if (auto* group = Get<Engine::CanvasGroup>()) group->interactable = interactable;
}

void Popup::DoOpenBehavior() {
    switch (closeBehavior) {
        case PopupCloseBehavior::Destroy: return;
        case PopupCloseBehavior::Disable: return Object().SetActive(true);
        case PopupCloseBehavior::Custom: return CustomOpenBehavior();
    }
}

void Popup::Close() {
    // The flag stays set until the next `Open`, so sounds and animation can't start twice in one
    // opening.
    if (std::exchange(isClosing, true)) return;
    // What was pressed twice is done once.
    SetInteractable(false);
    if (usingBlockingPanel) {
        blockingPanel->FadeOut();
        usingBlockingPanel = false;
    }
    if (!ignoreCloseSfx) {
        PlaySFX("sfx_ui_btn_generic_close");
        PlaySFX(closeSfxKey.empty() ? "sfx_ui_menu_level_close" : closeSfxKey);
    }
    if (animator) {
        AnimatorCloseSequence(this);
    } else {
        // Without an animator the end comes inside `Close`, and the listeners run before it
        // returns.
        DoCloseTerminationBehavior();
    }
}

void Popup::DoCloseTerminationBehavior() {
    // Cleared first, so that listeners who ask `IsOpen` get false.
    open = false;
    onClose();
    onGone(*this);
    switch (closeBehavior) {
        case PopupCloseBehavior::Destroy: return Object().Destroy();
        case PopupCloseBehavior::Disable: return Object().SetActive(false);
        case PopupCloseBehavior::Custom: return CustomCloseBehavior();
    }
}

Task<> Popup::AnimatorOpenSequence(Handle<Popup> self) {
    const int opening = self->openings;
    const Task<> opened =
        AnimatorAsyncExtensions::PlayStateAndAwaitEnd(self->animator, "Open", 1, WaitPhase::Time);
    co_await opened;
    // Taps must stay off if the closing has begun during the wait.
    if (!self || self->isClosing || self->openings != opening) co_return;
    self->SetInteractable(true);
    self->onOpened();
}

Task<> Popup::AnimatorCloseSequence(Handle<Popup> self) {
    const int opening = self->openings;
    const Task<> closed =
        AnimatorAsyncExtensions::PlayStateAndAwaitEnd(self->animator, "Close", 1, WaitPhase::Time);
    co_await closed;
    // One that is kept may have been opened again meanwhile.
    if (self && self->openings == opening) self->DoCloseTerminationBehavior();
}

}  // namespace Game
