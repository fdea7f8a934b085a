#pragma once

#include <unordered_map>

#include "engine/animation/Tweens.h"

namespace Engine {

// Moves and scales objects for a level, with one rule added: an object has one move and one scaling at a
// time. Starting another ends the first where it is, without its completion.
class TweenManager : public Component {
public:
    // The first manager in play that is still there.
    static inline Handle<TweenManager> Instance;

    TweenId Move(SceneObject& target, Vec3 to, float seconds, std::function<void()> onComplete = {},
                 float delay = 0, Easing easing = Easing::Linear, std::function<void(float)> onUpdate = {});
    TweenId Move(SceneObject& target, Handle<SceneObject> to, float seconds,
                 std::function<void()> onComplete = {}, float delay = 0, Easing easing = Easing::Linear,
                 std::function<void(float)> onUpdate = {});
    TweenId Scale(SceneObject& target, Vec3 to, float seconds, std::function<void()> onComplete = {},
                  float delay = 0, Easing easing = Easing::Linear);

    void Cancel(const SceneObject& target);
    void CancelMove(const SceneObject& target) { CheckMoveOverwrite(target); }
    void CheckMoveOverwrite(const SceneObject& target) { End(movements, target); }
    void CheckScalingOverwrite(const SceneObject& target) { End(scalings, target); }
    bool IsAnyTweenActive() const { return !movements.empty() || !scalings.empty(); }
    // Also ends tweens that were not started here.
    void ClearCache();

    void WhenCreated() override;

private:
    using ByObject = std::unordered_map<const SceneObject*, TweenId>;

    static void End(ByObject& tweens, const SceneObject& target);
    static TweenId SetUp(ByObject& tweens, const SceneObject& target, Tween& tween,
                         std::function<void()> onComplete, float delay, Easing easing);

    ByObject movements, scalings;
};

}  // namespace Engine
