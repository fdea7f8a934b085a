#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/core/Easing.h"
#include "engine/core/Handle.h"
#include "engine/core/Math.h"
#include "engine/core/Service.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

// Refers to one tween; reads as not running once it ended or was cancelled.
struct TweenId {
    std::uint32_t place = 0;
    std::uint32_t generation = 0;

    friend bool operator==(TweenId, TweenId) = default;
};

using TweensByObject = std::unordered_map<const SceneObject*, TweenId>;

// A value on its way from one place to another. Set up in the call that starts it:
//
//     Tweens::Current().Move(piece, target, 0.14f).Ease(Easing::OutQuart).Then([this] { Landed(); });
//
// The last step lands exactly on the end, and `Then` runs in the same step.
class Tween {
public:
    // Receives the eased share of the way.
    using Apply = std::function<void(float share)>;

    Tween& Ease(Easing easing) { return this->easing = easing, *this; }
    Tween& Delay(float seconds);
    Tween& Then(std::function<void()> action) { return then = std::move(action), *this; }

    TweenId Id() const { return id; }
    operator TweenId() const { return id; }

private:
    friend class Tweens;

    TweenId id;
    // A tween of something that is gone ends without a word.
    Handle<Handled> owner;
    bool hasOwner = false;
    bool started = false;
    bool cancelled = false;
    Easing easing = Easing::Linear;
    std::chrono::nanoseconds elapsed{}, duration{};
    std::int64_t begunIn = 0;
    std::function<void()> begin, then;
    Apply apply;
    // Where it stands as the only move, or scaling, of its object.
    TweensByObject* list = nullptr;
    const SceneObject* object = nullptr;
};

// All running tweens, in the order in which they were started. An object has one move and one scaling at a
// time: starting another ends the first where it is, without its `Then`.
class Tweens : public Service<Tweens> {
public:
    // The start is read when the tween begins to move, after its delay.
    Tween& Move(SceneObject& object, Vec3 to, float seconds);
    // Follows the target while it moves.
    Tween& Move(SceneObject& object, Handle<SceneObject> target, float seconds);
    Tween& Scale(SceneObject& object, Vec3 to, float seconds);
    // Any number; stops with its owner if one is given.
    Tween& Value(float from, float to, float seconds, std::function<void(float)> set,
                 Handled* owner = nullptr);

    bool IsRunning(TweenId id) const;
    // Ends it where it is; `Then` does not run.
    void Cancel(TweenId id);
    // Ends an object's move and scaling.
    void Cancel(const SceneObject& object);
    std::size_t Count() const { return running.size(); }

    void Run();

private:
    Tween& Begin(Handled* owner, float seconds);
    Tween& BeginOnly(TweensByObject& tweens, SceneObject& object, float seconds);
    const Tween* Find(TweenId id) const;
    bool Step(Tween& tween);
    void Retire(std::unique_ptr<Tween> tween);

    // Tweens keep their address while they run: their callbacks may start others.
    std::vector<std::unique_ptr<Tween>> running;
    std::vector<std::unique_ptr<Tween>> spare;
    std::vector<Tween*> places;
    std::vector<std::uint32_t> generations;
    std::vector<std::uint32_t> freePlaces;
    TweensByObject moves, scalings;
};

}  // namespace Engine
