#include "engine/animation/Tweens.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/core/Journal.h"
#include "engine/core/Result.h"

namespace Engine {
namespace {

std::chrono::nanoseconds Span(float seconds) {
    return std::chrono::microseconds(std::llround(std::max(seconds, 0.0f) * 1e6));
}

}  // namespace

Tween& Tween::Delay(float seconds) {
    elapsed = -Span(seconds);
    return *this;
}

Tween& Tweens::Begin(Handled* owner, float seconds) {
    std::unique_ptr<Tween> tween;
    if (spare.empty()) {
        tween = std::make_unique<Tween>();
    } else {
        tween = std::move(spare.back());
        spare.pop_back();
    }
    if (freePlaces.empty()) {
        freePlaces.push_back(static_cast<std::uint32_t>(places.size()));
        places.push_back(nullptr);
        generations.push_back(1);
    }
    const std::uint32_t place = freePlaces.back();
    freePlaces.pop_back();
    places[place] = tween.get();
    tween->id = {place, generations[place]};
    tween->owner = owner;
    tween->hasOwner = owner != nullptr;
    tween->duration = Span(seconds);
    tween->begunIn = Clock::Current().Frame();
    return *running.emplace_back(std::move(tween));
}

Tween& Tweens::Move(SceneObject& object, Vec3 to, float seconds) {
    Tween& tween = Begin(&object, seconds);
    auto from = std::make_shared<Vec3>();
    tween.begin = [&object, from] { *from = object.Position(); };
    tween.apply = [&object, from, to](float share) { object.SetPosition(Mix(*from, to, share)); };
    return tween;
}

Tween& Tweens::MoveLocal(SceneObject& object, Vec3 to, float seconds) {
    Tween& tween = Begin(&object, seconds);
    auto from = std::make_shared<Vec3>();
    tween.begin = [&object, from] { *from = object.LocalPosition(); };
    tween.apply = [&object, from, to](float share) { object.SetLocalPosition(Mix(*from, to, share)); };
    return tween;
}

Tween& Tweens::MoveTo(SceneObject& object, Handle<SceneObject> target, float seconds) {
    struct Way {
        Vec3 from, to;
    };
    Tween& tween = Begin(&object, seconds);
    auto way = std::make_shared<Way>();
    tween.begin = [&object, way] { way->from = way->to = object.Position(); };
    tween.apply = [&object, way, target](float share) {
        // Where the target goes missing, its last place is the goal.
        if (target) way->to = target->Position();
        object.SetPosition(Mix(way->from, way->to, share));
    };
    return tween;
}

Tween& Tweens::Scale(SceneObject& object, Vec3 to, float seconds) {
    Tween& tween = Begin(&object, seconds);
    auto from = std::make_shared<Vec3>();
    tween.begin = [&object, from] { *from = object.LocalScale(); };
    tween.apply = [&object, from, to](float share) { object.SetLocalScale(Mix(*from, to, share)); };
    return tween;
}

Tween& Tweens::Rotate(SceneObject& object, float degrees, float seconds) {
    Tween& tween = Begin(&object, seconds);
    auto from = std::make_shared<Quaternion>();
    tween.begin = [&object, from] { *from = object.LocalRotation(); };
    tween.apply = [&object, from, degrees](float share) {
        object.SetLocalRotation(*from * Quaternion::FromEuler({0, 0, degrees * share}));
    };
    return tween;
}

Tween& Tweens::Value(float from, float to, float seconds, std::function<void(float)> set, Handled* owner) {
    Tween& tween = Begin(owner, seconds);
    tween.apply = [from, to, set = std::move(set)](float share) { set(Mix(from, to, share)); };
    return tween;
}

const Tween* Tweens::Find(TweenId id) const {
    return id.place < places.size() && generations[id.place] == id.generation ? places[id.place] : nullptr;
}

bool Tweens::IsRunning(TweenId id) const { return Find(id) != nullptr; }

float Tweens::SecondsLeft(TweenId id) const {
    const Tween* tween = Find(id);
    return tween ? std::chrono::duration<float>(tween->duration - tween->elapsed).count() : 0;
}

void Tweens::Cancel(TweenId id) {
    if (!Find(id)) return;
    places[id.place]->cancelled = true;
    places[id.place] = nullptr;
    ++generations[id.place];
    freePlaces.push_back(id.place);
}

void Tweens::CancelAll() {
    for (const auto& tween : running) {
        if (tween) Cancel(tween->id);
    }
}

// False when it is over.
bool Tweens::Step(Tween& tween) {
    const Clock& clock = Clock::Current();
    if (tween.cancelled || (tween.hasOwner && !tween.owner)) return false;
    if (tween.begunIn == clock.Frame()) return true;

    tween.elapsed += tween.scaled ? clock.ScaledStep() : clock.UnscaledStep();
    if (tween.elapsed.count() < 0) return true;
    if (!tween.started) {
        tween.started = true;
        if (tween.begin) tween.begin();
        if (tween.onStart) tween.onStart();
    }
    const bool ends = tween.elapsed >= tween.duration;
    const float time =
        ends ? 1 : static_cast<float>(tween.elapsed.count()) / static_cast<float>(tween.duration.count());
    const float share = Engine::Ease(tween.easing, time);
    tween.apply(share);
    if (tween.onStep && !tween.cancelled) tween.onStep(share);
    if (!ends || tween.cancelled) return !tween.cancelled;

    // It no longer counts as running when its completion looks.
    const std::function<void()> then = std::move(tween.then);
    Cancel(tween.id);
    if (then) then();
    return false;
}

void Tweens::Run() {
    // What callbacks start is appended meanwhile and begins in the next frame.
    const std::size_t count = running.size();
    for (std::size_t i = 0; i < count; ++i) {
        bool goesOn = false;
        try {
            goesOn = Step(*running[i]);
        } catch (...) {
            LogError("A tween ended because its callback failed: " + Describe(CaughtException()));
        }
        if (!goesOn) Retire(std::move(running[i]));
    }
    std::erase(running, nullptr);
}

void Tweens::Retire(std::unique_ptr<Tween> tween) {
    Cancel(tween->id);
    *tween = Tween();
    spare.push_back(std::move(tween));
}

}  // namespace Engine
