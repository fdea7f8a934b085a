#pragma once

#include <optional>
#include <vector>

#include "engine/animation/TimelineTrack.h"
#include "engine/ui/tween/UITween_ActionClipObject.h"

namespace Dired::VFX::UITWeen {

// An action on a timeline, which alone keeps its time: delays, events and the pace of the action itself don't
// count there.
struct UITween_ActionClip {
    static auto Fields() {
        using Self = UITween_ActionClip;
        return Members<&Self::start, &Self::length, &Self::deactiveClip, &Self::lastFrameClip,
                       &Self::action>();
    }

    float start = 0, length = 1;
    // Hides the element while it plays.
    bool deactiveClip = false;
    // Shows the end of the action all the time.
    bool lastFrameClip = false;
    // When it loops, its duration says how many times it runs within the clip.
    UITween_Action action;

    // Its own, for an action that begins from wherever the element stands.
    std::optional<UITween_ActionExecution> execution;

    bool IsActiveAt(float time) const { return start <= time && time < start + length; }
};

// Brings clips to one element. While none plays, the element is at rest. Promised to other programs.
class UITween_ActionTrack : public Engine::TimelineTrack {
public:
    static auto Fields() { return Members<&UITween_ActionTrack::element, &UITween_ActionTrack::clips>(); }

    float Length() const override;
    void Begin(Engine::SceneObject&) override;
    void Show(float time) override;
    void End() override;

private:
    void Play(UITween_ActionClip& clip, float time);

    Engine::Handle<UITween_ActionClipObject> element;
    std::vector<UITween_ActionClip> clips;
};

}  // namespace Dired::VFX::UITWeen
