#pragma once

#include <vector>

#include "engine/scene/Looks.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/tween/UITween_Action.h"

namespace Dired::VFX::UITWeen {

// Brings actions to one element. It knows how the element rests, since effects are measured from there.
class UITween_ActionExecution {
public:
    explicit UITween_ActionExecution(Engine::SceneObject& targetObject) { NewRestTransform(targetObject); }

    // Takes what the element looks like now for its rest.
    void NewRestTransform(Engine::SceneObject& targetObject);
    void ResetToRest();

    // The frame's step of an action that is playing.
    void UpdateAction(UITween_Action& action);
    // Shows where an action begins, without moving it on.
    void SetFirstFrame(UITween_Action& action);
    // Shows a moment of a clip on a timeline, in which a looping action runs `repeat` times.
    void UpdateActionClip(UITween_Action& action, float time, float duration, float repeat);

private:
    void RestOnFirstPlay(const UITween_Action& action);
    void Apply(const UITween_Action& action);

    void ActionScale(const UITween_Effect::Scale& scale);
    void ActionMove(const UITween_Effect::Move& move);
    void ActionMoveTowards(const UITween_Effect::MoveTowards& way, const Engine::SceneObject* target);
    void ActionRotation(const UITween_Effect::Rotate& rotate);
    void ActionSwipe(const UITween_Effect::Swipe& swipe);
    void FindSwipeStart(UITween_Effect::SwipeFrom from);
    void ActionRecolor(const UITween_Effect::Recolor& recolor);

    float At(const MinMaxCurve& curve) const { return curve.At(moment, choice); }

    Engine::Handle<Engine::SceneObject> object;
    std::vector<Engine::HasColor*> graphics;
    Engine::HasGroupAlpha* canvasGroup = nullptr;

    Vec3 position, localPosition, rotation, scale;
    Engine::Color color;
    float canvasAlpha = 1;

    // Last written: a channel that moves single axes leaves the others as they were. Swipes begin at the
    // first of them.
    Vec3 shownPosition, shownLocalPosition;
    bool hasSwipeStart = false;
    bool hasRestOfFirstPlay = false;

    // Of the action being applied.
    float moment = 0, choice = 0;
};

}  // namespace Dired::VFX::UITWeen
