/*
 * Turns the moment of an action into the looks of one element. `NewRestTransform` keeps how the
 * element rests; the steps for frames, first frames and timeline clips settle the moment and hand
 * over to `Apply`, which runs the channels that the effect has. These start from the kept rest, so
 * it has to be taken before an effect has changed the element.
 */
#include "engine/ui/tween/UITween_ActionExecution.h"

#include <cmath>

#include "engine/core/Clock.h"
#include "engine/ui/Canvas.h"

namespace Dired::VFX::UITWeen {

using Engine::Clamp01;
using Engine::Color;
using Engine::HasColor;
using Engine::SceneObject;
using Engine::UiRect;

// --- The rest

void UITween_ActionExecution::NewRestTransform(SceneObject& targetObject) {
    object = targetObject;
    // Kept in both spaces: `ActionMove` works with the local position, `ActionMoveTowards` and
    // `ActionSwipe` with the one in the world.
    position = object->Position();
    localPosition = object->LocalPosition();
    rotation = object->EulerAngles();
    scale = object->LocalScale();
    // Cleared because a rest can be taken more than once, and each graphic belongs in the list
    // once. These are plain pointers, good only as long as the components exist.
    graphics.clear();
    for (const auto& component : object->Components()) {
        if (auto* graphic = dynamic_cast<HasColor*>(component.get())) graphics.push_back(graphic);
    }
    if (!graphics.empty()) color = graphics.back()->GetColor();
    canvasGroup = object->Get<Engine::HasGroupAlpha>();
    if (canvasGroup) canvasAlpha = canvasGroup->GetGroupAlpha();
}

void UITween_ActionExecution::ResetToRest() {
    object->SetLocalPosition(localPosition);
    object->SetEulerAngles(rotation);
    object->SetLocalScale(scale);
    for (HasColor* graphic : graphics) graphic->SetColor(color);
    if (canvasGroup) canvasGroup->SetGroupAlpha(canvasAlpha);
}

void UITween_ActionExecution::RestOnFirstPlay(const UITween_Action& action) {
    // The flag is never taken back, so this happens once for an execution, whichever of its
    // actions asks first.
    if (hasRestOfFirstPlay || !action.newRestOnFirstPlay) return;
    NewRestTransform(*object);
    hasRestOfFirstPlay = true;
}

// --- Steps

void UITween_ActionExecution::UpdateAction(UITween_Action& action) {
    if (!action.IsPlaying()) return;
    // Before `Apply`, or the effect would be measured from what it has itself done to the element.
    RestOnFirstPlay(action);
    // `Advance` divides by the duration, so it has to be above 0 here.
    if (!action.effect || action.duration <= 0) return;
    action.Advance(Engine::Clock::Current().DeltaSeconds());
    // Also after the step that ended the run: what is written now stays on view, the end of the
    // effect or, with `reset`, its beginning.
    Apply(action);
}

void UITween_ActionExecution::SetFirstFrame(UITween_Action& action) {
    RestOnFirstPlay(action);
    if (action.effect && action.duration > 0) Apply(action);
}

void UITween_ActionExecution::UpdateActionClip(UITween_Action& action, float time, float duration,
                                               float repeat) {
    // A track shows a clip only while `time < start + length`, which a length of 0 never meets, so
    // its clips don't divide by zero.
    float share = time / duration;
    if (action.loop) {
        share *= repeat;
        // Leaves the share within one run: a clip of 2 seconds that repeats 3 times has 0.5 * 3 =
        // 1.5 after 1 second, which is the middle of its second run.
        share -= std::floor(share);
    }
    if (!action.effect) return;
    action.SetActionTime(share);
    Apply(action);
}

// --- Channels. The order counts: of those that write the same thing, the last one is seen.

void UITween_ActionExecution::Apply(const UITween_Action& action) {
    // Callers have made sure that there is an effect.
    const UITween_Effect& effect = *action.effect;
    // Both are set before the first channel, since `At` reads them. For an action that runs
    // backwards, an action time of 0.25 gives the moment 0.75.
    moment = action.GetActionTime();
    choice = action.GetNormalizedRandom();
    if (effect.scale) ActionScale(*effect.scale);
    if (effect.move) ActionMove(*effect.move);
    if (effect.moveTowards) ActionMoveTowards(*effect.moveTowards, action.targetTransform.Get());
    if (effect.rotate) ActionRotation(*effect.rotate);
    if (effect.swipe) ActionSwipe(*effect.swipe);
    if (effect.recolor) ActionRecolor(*effect.recolor);
    if (effect.canvasAlpha && canvasGroup) canvasGroup->SetGroupAlpha(At(*effect.canvasAlpha));
}

void UITween_ActionExecution::ActionScale(const UITween_Effect::Scale& channel) {
    const float x = At(channel.x) * channel.multiplier;
    // A rest of 2, a curve at 0.5 and a multiplier of 3 give 2 * 1.5 = 3. With a curve for y the
    // axes go separately, and z becomes 1.
    object->SetLocalScale(channel.y ? Vec3(scale.x * x, scale.y * At(*channel.y) * channel.multiplier, 1)
                                    : scale * x);
}

void UITween_ActionExecution::ActionMove(const UITween_Effect::Move& channel) {
    // The offset is the whole way and the curve its share: from a rest at 10 with an offset of 40,
    // 0.25 gives 20.
    const float x = At(channel.x);
    if (channel.y) {
        shownLocalPosition.x = localPosition.x + channel.offset.x * x;
        shownLocalPosition.y = localPosition.y + channel.offset.y * At(*channel.y);
    } else {
        shownLocalPosition = localPosition + channel.offset * x;
    }
    object->SetLocalPosition(shownLocalPosition);
}

void UITween_ActionExecution::ActionMoveTowards(const UITween_Effect::MoveTowards& channel,
                                                const SceneObject* target) {
    if (!target) return;
    // Measured at each step, so a target that moves is followed, while the way still begins at the
    // rest.
    const Vec3 way = target->Position() - position;
    const float x = At(channel.x);
    if (channel.y) {
        shownPosition.x = position.x + way.x * x + At(channel.offsetX);
        shownPosition.y = position.y + way.y * At(*channel.y) + At(channel.offsetY);
    } else {
        shownPosition = position + way * x + Vec3(channel.offsetX.At(moment), channel.offsetY.At(moment));
    }
    object->SetPosition(shownPosition);
}

void UITween_ActionExecution::ActionRotation(const UITween_Effect::Rotate& channel) {
    const float x = At(channel.x);
    const Vec3 shares = channel.y && channel.z ? Vec3(x, At(*channel.z), At(*channel.y)) : Vec3(x, x, x);
    // `angles` is where the turn ends, not how far it goes: from 10 to 90, a share of 0.5 gives 10
    // + 80 * 0.5 = 50.
    object->SetLocalEulerAngles(rotation + (channel.angles - rotation) * shares);
}

void UITween_ActionExecution::ActionSwipe(const UITween_Effect::Swipe& channel) {
    if (!UiRect::Of(*object)) return;
    // Only at the first swipe, because finding the start also sets `position` anew. Done at each
    // step, it would make the element's place on its way the goal.
    if (!std::exchange(hasSwipeStart, true)) FindSwipeStart(channel.from);
    object->SetPosition(Mix(shownPosition, position, At(channel.curve)));
}

void UITween_ActionExecution::FindSwipeStart(UITween_Effect::SwipeFrom from) {
    const Engine::Canvas* canvas = object->Root().GetInChildren<Engine::Canvas>();
    if (!canvas) return;
    const auto element = UiRect::Of(*object)->WorldCorners();
    const auto edges = UiRect::Of(canvas->Object())->WorldCorners();
    // Corners 0 and 1 lie apart in height, 0 and 3 in width.
    const float height = std::abs(element[1].y - element[0].y), width = std::abs(element[3].x - element[0].x);
    shownPosition = position;
    switch (from) {
        // A whole height beyond the edge hides the element wherever within it its position lies.
        // With the top edge at 1080 and a height of 200, it starts at 1280.
        case UITween_Effect::SwipeFrom::Top: shownPosition.y = edges[1].y + height; break;
        case UITween_Effect::SwipeFrom::Botton: shownPosition.y = edges[0].y - height; break;
        case UITween_Effect::SwipeFrom::Right: shownPosition.x = edges[3].x + width; break;
        case UITween_Effect::SwipeFrom::Left: shownPosition.x = edges[0].x - width; break;
    }
    // Its goal is where the element stands by now.
    position = Vec3(object->Position().Flat(), position.z);
}

void UITween_ActionExecution::ActionRecolor(const UITween_Effect::Recolor& channel) {
    const Color wanted = channel.gradient.At(moment, choice);
    Color shown;
    // Blends with the colour of the rest, not with the one on view, or adding and multiplying
    // would pile up from frame to frame.
    switch (channel.blend) {
        case UITween_Effect::BlendMode::Switch: shown = wanted; break;
        // Clamped because the last step can leave the moment a little above 1, or below 0 when it
        // runs backwards.
        case UITween_Effect::BlendMode::Mix: shown = Mix(color, wanted, Clamp01(moment)); break;
        case UITween_Effect::BlendMode::Add: shown = color + wanted; break;
        case UITween_Effect::BlendMode::Multiply: shown = color * wanted; break;
        case UITween_Effect::BlendMode::AlphaOnly: shown = color.WithAlpha(wanted.a); break;
        default: return;
    }
    for (HasColor* graphic : graphics) graphic->SetColor(shown);
}

}  // namespace Dired::VFX::UITWeen
