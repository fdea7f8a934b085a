/*
 * Starts moves and scalings in Tweens and keeps the id of each under its object, in one map for
 * moves and one for scalings. A start first ends the entry that the object has in the same map;
 * SetUp then adds easing, delay and completion and records the new id. Completion, End and
 * ClearCache take entries out again.
 */
#include "engine/animation/TweenManager.h"

namespace Engine {

void TweenManager::WhenCreated() {
    // The handle reads as empty once its manager is gone, so a later one can take over.
    if (!Instance) Instance = this;
}

TweenId TweenManager::Move(SceneObject& target, Vec3 to, float seconds, std::function<void()> onComplete,
                           float delay, Easing easing, std::function<void(float)> onUpdate) {
    CheckMoveOverwrite(target);
    Tween& tween = Tweens::Current().Move(target, to, seconds).OnStep(std::move(onUpdate));
    return SetUp(movements, target, tween, std::move(onComplete), delay, easing);
}

TweenId TweenManager::Move(SceneObject& target, Handle<SceneObject> to, float seconds,
                           std::function<void()> onComplete, float delay, Easing easing,
                           std::function<void(float)> onUpdate) {
    CheckMoveOverwrite(target);
    Tween& tween = Tweens::Current().MoveTo(target, to, seconds).OnStep(std::move(onUpdate));
    return SetUp(movements, target, tween, std::move(onComplete), delay, easing);
}

TweenId TweenManager::Scale(SceneObject& target, Vec3 to, float seconds, std::function<void()> onComplete,
                            float delay, Easing easing) {
    CheckScalingOverwrite(target);
    Tween& tween = Tweens::Current().Scale(target, to, seconds);
    return SetUp(scalings, target, tween, std::move(onComplete), delay, easing);
}

TweenId TweenManager::SetUp(ByObject& tweens, const SceneObject& target, Tween& tween,
                            std::function<void()> onComplete, float delay, Easing easing) {
    tween.Ease(easing).Then([&tweens, &target, onComplete = std::move(onComplete)] {
        // Removed first, so that the completion may start the next one.
        tweens.erase(&target);
        if (onComplete) onComplete();
    });
    if (delay > 0) tween.Delay(delay);
    return tweens[&target] = tween.Id();
}

// Does nothing for an object without an entry. Cancelling skips the completion, which would
// otherwise erase the entry, so that is done here.
void TweenManager::End(ByObject& tweens, const SceneObject& target) {
    const auto running = tweens.find(&target);
    if (running == tweens.end()) return;
    Tweens::Current().Cancel(running->second);
    tweens.erase(running);
}

void TweenManager::Cancel(const SceneObject& target) {
    CheckMoveOverwrite(target);
    CheckScalingOverwrite(target);
}

void TweenManager::ClearCache() {
    Tweens::Current().CancelAll();
    movements.clear();
    scalings.clear();
}

}  // namespace Engine
