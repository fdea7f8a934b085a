/*
 * Plays a list of actions on the component's own element. They share one execution, and so one
 * rest: `Play` starts an action's clock, and `LateInFrame` moves each playing action on and shows
 * it. Where two of them write the same thing, the later in the list is seen.
 */
#include "engine/ui/tween/UITween_ActionPlayer.h"

namespace Dired::VFX::UITWeen {

void UITween_ActionPlayer::WhenCreated() {
    execution.emplace(Object());
    // Some may have waited for it to be shown.
    for (UITween_Action& action : actions) {
        if (action.IsPlaying()) execution->SetFirstFrame(action);
    }
}

void UITween_ActionPlayer::Play(UITween_Action& action) {
    // Without an execution only the clock starts; `WhenCreated` then shows those that are already
    // playing.
    if (execution) {
        if (action.newRestTransform) execution->NewRestTransform(Object());
        execution->SetFirstFrame(action);
    }
    action.Play();
}

void UITween_ActionPlayer::PlayActions() {
    for (UITween_Action& action : actions) Play(action);
}

void UITween_ActionPlayer::PlayActionByName(const std::string& name) {
    for (UITween_Action& action : actions) {
        if (action.name == name) Play(action);
    }
}

void UITween_ActionPlayer::StopActions() {
    for (UITween_Action& action : actions) action.Stop();
}

void UITween_ActionPlayer::StopActionByName(const std::string& name) {
    for (UITween_Action& action : actions) {
        if (action.name == name) action.Stop();
    }
}

void UITween_ActionPlayer::LateInFrame() {
    for (UITween_Action& action : actions) execution->UpdateAction(action);
}

}  // namespace Dired::VFX::UITWeen
