/*
 * Plays the animator states "Open" and "Close" of a dialog's body and dims what lies below when it
 * opens above another. Both sequences are coroutines that hold a handle, as the body may go while
 * they wait. `usingBlockingPanel` tells the closing whether the opening dimmed anything.
 */
#include "game/scenes/GenericPopupBase.h"

#include "engine/animation/AnimatorAsyncExtensions.h"

namespace Game {

using Engine::Cancellation;
using Engine::Task;
using Engine::WaitPhase;
namespace AnimatorAsyncExtensions = Engine::AnimatorAsyncExtensions;

namespace {

// The last tenth of an animation only settles: nobody has to wait for it.
constexpr float seenEnough = 0.9f;

}  // namespace

void GenericPopupBase::Open(int stackLevel) {
    OpenSequence(this);
    // Level 0 has no open dialog below it to dim.
    if (stackLevel <= 0 || !blockingPanel) return;
    blockingPanel->FadeIn();
    usingBlockingPanel = true;
}

Task<> GenericPopupBase::OpenSequence(Self self) {
    const Task<> opened =
        AnimatorAsyncExtensions::PlayStateAndAwaitEnd(self->animator, "Open", seenEnough, WaitPhase::Time);
    co_await opened;
}

void GenericPopupBase::Close(std::function<void()> onDestroy, bool destroy) {
    // A new source for each closing; `WhenDestroyed` cancels the latest.
    closing = {};
    CloseSequence(this, std::move(onDestroy), destroy, closing.Token());
}

Task<> GenericPopupBase::CloseSequence(Self self, std::function<void()> onDestroy, bool destroy,
                                       Cancellation cancelled) {
    if (self->usingBlockingPanel) {
        self->blockingPanel->FadeOut();
        self->usingBlockingPanel = false;
    }
    self->OnClose(*self);
    const Task<> closed = AnimatorAsyncExtensions::PlayStateAndAwaitEnd(self->animator, "Close", seenEnough,
                                                                        WaitPhase::Time, cancelled);
    co_await closed;
    // The wait may outlast the body, so the handle is tested before its object is touched.
    if (destroy && self && !cancelled.IsRequested()) self->Object().Destroy();
    if (onDestroy) onDestroy();
}

void GenericPopupBase::WhenDestroyed() {
    closing.Cancel();
    OnClose(*this);
}

}  // namespace Game
