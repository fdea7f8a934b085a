/*
 * Shows on one element the clips that cover a moment of the timeline, or its rest when there are
 * none. Clips share the execution of the element's UITween_ActionClipObject, except those with
 * `newRestTransform`, which get their own.
 */
#include "engine/ui/tween/UITween_ActionTrack.h"

#include <algorithm>

namespace Dired::VFX::UITWeen {

float UITween_ActionTrack::Length() const {
    float length = 0;
    for (const UITween_ActionClip& clip : clips) length = std::max(length, clip.start + clip.length);
    return length;
}

void UITween_ActionTrack::Begin(Engine::SceneObject&) {
    for (UITween_ActionClip& clip : clips) clip.execution.reset();
}

void UITween_ActionTrack::Show(float time) {
    if (!element) return;
    bool isAnyActive = false;
    // Clips may overlap: each active one is applied, and the later in the list has the last word.
    for (UITween_ActionClip& clip : clips) {
        if (!clip.IsActiveAt(time)) continue;
        isAnyActive = true;
        Play(clip, time - clip.start);
        element->Object().SetActive(!clip.deactiveClip);
    }
    if (isAnyActive) return;
    if (!element->execution) element->Setup();
    element->execution->ResetToRest();
}

void UITween_ActionTrack::Play(UITween_ActionClip& clip, float time) {
    if (!clip.action.effect) return;
    const float repeat = clip.action.duration;
    if (clip.action.newRestTransform) {
        // Made at the clip's first step, so that its rest is how the element looks then; `Begin`
        // drops it for the next run.
        if (!clip.execution) clip.execution.emplace(element->Object());
        return clip.execution->UpdateActionClip(clip.action, time, clip.length, repeat);
    }
    // Asks for `started` because `End` leaves the old execution in place, and a new run has to
    // take the rest anew.
    if (!element->started) element->Setup();
    if (clip.lastFrameClip) return element->execution->UpdateActionClip(clip.action, 1, 1, repeat);
    element->execution->UpdateActionClip(clip.action, time, clip.length, repeat);
}

void UITween_ActionTrack::End() {
    if (!element || !element->execution) return;
    element->execution->ResetToRest();
    element->started = false;
}

}  // namespace Dired::VFX::UITWeen
