#pragma once

#include <functional>
#include <optional>

#include "engine/animation/Animator.h"
#include "engine/scene/DataEvent.h"
#include "game/scenes/IPopup.h"
#include "game/scenes/PopupBlockingPanelController.h"

namespace Game {

// The animated body that most dialogs share: it opens, dims what lies below, and closes.
class GenericPopupBase : public Engine::Component, public IPopup {
public:
    static auto Fields() {
        using Self = GenericPopupBase;
        return Engine::Members<&Self::animator, &Self::blockingPanel, &Self::onAnimFinished>();
    }
    static auto Operations() { return Engine::Members<&GenericPopupBase::OnAnimFinished>(); }

    void Open(int stackLevel) override;
    void Close() override { Close({}, true); }
    // `onDestroy` runs when the closing has been seen; then the body's object goes too, when told so.
    void Close(std::function<void()> onDestroy, bool destroy);
    void OnAnimFinished() { onAnimFinished(); }

    PopupCloseBehavior CloseBehavior() const override { return PopupCloseBehavior::Destroy; }
    void SetParentScene(BaseScene&) override {}

    void WhenDisabled() override { OnClose(*this); }
    void WhenDestroyed() override;

private:
    using Self = Engine::Handle<GenericPopupBase>;
    static Engine::Task<> OpenSequence(Self self);
    static Engine::Task<> CloseSequence(Self self, std::function<void()> onDestroy, bool destroy,
                                        Engine::Cancellation cancelled);

    Engine::Handle<Engine::Animator> animator;
    Engine::DataEvent onAnimFinished;
    Engine::Handle<PopupBlockingPanelController> blockingPanel;
    bool usingBlockingPanel = false;
    Engine::CancellationSource closing;
};

}  // namespace Game
