#include "engine/animation/AnimatorAsyncExtensions.h"

#include "engine/core/Journal.h"

namespace Engine::AnimatorAsyncExtensions {
namespace {

// Polls until the animator fits; one that goes away meanwhile ends the wait as cancelled.
template <class Fits>
Task<> AwaitAnimator(Handle<Animator> animator, Fits fits, WaitPhase phase, Cancellation cancelled) {
    auto fitting = Until([=] { return !animator || fits(*animator); }, phase, cancelled);
    co_await fitting;
    if (!animator) throw OperationCancelled();
}

// What an animator lacks it will never reach: then nobody waits for it.
Task<> GiveUp(const Animator& animator, const std::string& kind, Name name) {
    LogError("Nobody waits for " + kind + " '" + name.Text() + "', which the animator of '" +
             animator.Object().Name() + "' lacks");
    const Completion<> over;
    over.TrySet();
    return over.Task();
}

Task<> AwaitClip(Handle<Animator> animator, Name clip, WaitPhase phase, Cancellation cancelled) {
    if (animator && !animator->HasClip(clip)) return GiveUp(*animator, "clip", clip);
    return AwaitAnimator(
        animator, [clip](const Animator& playing) { return playing.CurrentState().clip == clip; }, phase,
        cancelled);
}

Task<> AwaitState(Handle<Animator> animator, Name state, WaitPhase phase, Cancellation cancelled) {
    if (animator && !animator->HasState(state)) return GiveUp(*animator, "state", state);
    return AwaitAnimator(
        animator, [state](const Animator& playing) { return playing.IsInState(state); }, phase, cancelled);
}

Task<> AwaitDone(Handle<Animator> animator, float threshold, WaitPhase phase, Cancellation cancelled) {
    return AwaitAnimator(
        animator,
        [threshold](const Animator& playing) { return playing.CurrentState().normalizedTime >= threshold; },
        phase, cancelled);
}

// Answers whether the animator is still there a frame later.
Task<bool> Trigger(Handle<Animator> animator, Name trigger, Cancellation cancelled) {
    if (animator) animator->SetTrigger(trigger);
    co_await NextFrame(cancelled);
    if (animator) animator->ResetTrigger(trigger);
    co_return static_cast<bool>(animator);
}

Task<> Both(Task<> first, Handle<Animator> animator, WaitPhase phase, Cancellation cancelled) {
    co_await first;
    co_await AwaitCurrentAnimation(animator, 1, phase, cancelled);
}

}  // namespace

bool IsCurrentAnimationDone(Handle<Animator> animator, float normalizedTimeToConsiderDone, int layer) {
    return animator && animator->CurrentState(layer).normalizedTime >= normalizedTimeToConsiderDone;
}

Animator::StateInfo AnimatorLayerCurrentState(Handle<Animator> animator, int layer) {
    return animator ? animator->CurrentState(layer) : Animator::StateInfo();
}

Name AnimatorLayerCurrentFirstClip(Handle<Animator> animator, int layer) {
    return AnimatorLayerCurrentState(animator, layer).clip;
}

Task<> AwaitCurrentAnimation(Handle<Animator> animator, float normalizedTimeToConsiderDone,
                             WaitPhase checkAnimationAt, Cancellation cancelled) {
    if (!animator) co_return;
    co_await AwaitDone(animator, normalizedTimeToConsiderDone, checkAnimationAt, cancelled);
}

Task<> PlayTriggerAwaitState(Handle<Animator> animator, Name trigger, Name stateName,
                             WaitPhase checkAnimationAt, Cancellation cancelled) {
    if (!co_await Trigger(animator, trigger, cancelled)) co_return;
    co_await AwaitState(animator, stateName, checkAnimationAt, cancelled);
}

Task<> PlayTriggerAwaitClip(Handle<Animator> animator, Name trigger, Name clip, WaitPhase checkAnimationAt,
                            Cancellation cancelled) {
    if (!co_await Trigger(animator, trigger, cancelled)) co_return;
    co_await AwaitClip(animator, clip, checkAnimationAt, cancelled);
}

Task<> PlayStateAndAwaitEnd(Handle<Animator> animator, Name stateName,
                            float normalizedTimeToConsiderCompleted, WaitPhase checkAnimationAt,
                            Cancellation cancelled) {
    if (animator) animator->Play(stateName);
    co_await NextFrame(cancelled);
    const Task<> done =
        AwaitCurrentAnimation(animator, normalizedTimeToConsiderCompleted, checkAnimationAt, cancelled);
    co_await done;
}

Task<> SetIntParameterAwaitClip(Handle<Animator> animator, Name parameter, int value, Name clip,
                                WaitPhase checkAnimationAt, Cancellation cancelled) {
    animator->SetInteger(parameter, value);
    co_await NextFrame(cancelled);
    co_await AwaitClip(animator, clip, checkAnimationAt, cancelled);
}

Task<> SetIntParameterAndAwaitAnimation(Handle<Animator> animator, Name parameter, int value, Name clip,
                                        WaitPhase checkAnimationAt, Cancellation cancelled) {
    return Both(SetIntParameterAwaitClip(animator, parameter, value, clip, checkAnimationAt, cancelled),
                animator, checkAnimationAt, cancelled);
}

Task<> PlayAndAwaitAnimationByTrigger(Handle<Animator> animator, Name trigger, Name clip,
                                      WaitPhase checkAnimationAt, Cancellation cancelled) {
    return Both(PlayTriggerAwaitClip(animator, trigger, clip, checkAnimationAt, cancelled), animator,
                checkAnimationAt, cancelled);
}

Task<> PlayAndAwaitAnimationByStateName(Handle<Animator> animator, Name trigger, Name stateName,
                                        WaitPhase checkAnimationAt, Cancellation cancelled) {
    return Both(PlayTriggerAwaitState(animator, trigger, stateName, checkAnimationAt, cancelled), animator,
                checkAnimationAt, cancelled);
}

}  // namespace Engine::AnimatorAsyncExtensions
