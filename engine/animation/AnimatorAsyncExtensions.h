#pragma once

#include "engine/animation/Animator.h"
#include "engine/async/Task.h"
#include "engine/async/Waits.h"

// Starts something on an animator and waits until it has got where the caller wants it. What starts it runs
// inside the call; the first look comes in the next frame, then one a frame in the phase given. A wait on an
// animator that is gone ends: at once or in the next frame when it was missing from the start, as cancelled
// when it went meanwhile. Promised to other programs.
namespace Engine::AnimatorAsyncExtensions {

// Whether the current state has been played up to a share of its length.
bool IsCurrentAnimationDone(Handle<Animator> animator, float normalizedTimeToConsiderDone = 1, int layer = 0);
Animator::StateInfo AnimatorLayerCurrentState(Handle<Animator> animator, int layer = 0);
Name AnimatorLayerCurrentFirstClip(Handle<Animator> animator, int layer = 0);

Task<> AwaitCurrentAnimation(Handle<Animator> animator, float normalizedTimeToConsiderDone = 1,
                             WaitPhase checkAnimationAt = WaitPhase::Time, Cancellation cancelled = {});

// A trigger that the animator hasn't taken up by the next frame is set back, so that it can't fire later.
Task<> PlayTriggerAwaitState(Handle<Animator> animator, Name trigger, Name stateName,
                             WaitPhase checkAnimationAt = WaitPhase::Time, Cancellation cancelled = {});
Task<> PlayTriggerAwaitClip(Handle<Animator> animator, Name trigger, Name clip,
                            WaitPhase checkAnimationAt = WaitPhase::Time, Cancellation cancelled = {});
Task<> PlayStateAndAwaitEnd(Handle<Animator> animator, Name stateName,
                            float normalizedTimeToConsiderCompleted = 1,
                            WaitPhase checkAnimationAt = WaitPhase::Time, Cancellation cancelled = {});
// The parameter keeps its new value.
Task<> SetIntParameterAwaitClip(Handle<Animator> animator, Name parameter, int value, Name clip,
                                WaitPhase checkAnimationAt = WaitPhase::Time, Cancellation cancelled = {});

// The same, and then until what was waited for has played to its end.
Task<> SetIntParameterAndAwaitAnimation(Handle<Animator> animator, Name parameter, int value, Name clip,
                                        WaitPhase checkAnimationAt = WaitPhase::Time,
                                        Cancellation cancelled = {});
Task<> PlayAndAwaitAnimationByTrigger(Handle<Animator> animator, Name trigger, Name clip,
                                      WaitPhase checkAnimationAt = WaitPhase::Time,
                                      Cancellation cancelled = {});
Task<> PlayAndAwaitAnimationByStateName(Handle<Animator> animator, Name trigger, Name stateName,
                                        WaitPhase checkAnimationAt = WaitPhase::Time,
                                        Cancellation cancelled = {});

}  // namespace Engine::AnimatorAsyncExtensions
