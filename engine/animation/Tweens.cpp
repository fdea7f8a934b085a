/*
 * Carries values from a start to an end over time. A start takes a Tween and a place number,
 * reusing spent ones, and appends it to the running list. Each Run steps the tweens in that list:
 * the first moving step reads where the object is, each applies the eased share, and the last runs
 * the completion. An id pairs a place with its generation, which grows when the tween ends, so
 * that old ids find nothing.
 */
#include "engine/animation/Tweens.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/core/Journal.h"
#include "engine/core/Result.h"

namespace Engine {
namespace {

// Rounds to whole microseconds and takes negative times as zero: 0.14 seconds become 140,000
// microseconds.
std::chrono::nanoseconds Span(float seconds) {
    return std::chrono::microseconds(std::llround(std::max(seconds, 0.0f) * 1e6));
}

}  // namespace

// The delay is time below zero: after Delay(0.5f) the tween starts at -500 ms, and Step applies
// nothing until the sum reaches zero. What a step overshoots counts towards the movement.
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
        // Generations start at 1, so a default TweenId, whose generation is 0, doesn't match a new
        // place.
        generations.push_back(1);
    }
    const std::uint32_t place = freePlaces.back();
    freePlaces.pop_back();
    places[place] = tween.get();
    tween->id = {place, generations[place]};
    tween->owner = owner;
    // Kept apart from the handle, so that Step can tell an owner that is gone from none given.
    tween->hasOwner = owner != nullptr;
    tween->duration = Span(seconds);
    tween->begunIn = Clock::Current().Frame();
    return *running.emplace_back(std::move(tween));
}

Tween& Tweens::BeginOnly(TweensByObject& list, SceneObject& object, float seconds) {
    // This must come before the new id is listed, as Cancel erases the object's entry from the
    // list.
    if (const auto running = list.find(&object); running != list.end()) Cancel(running->second);
    Tween& tween = Begin(&object, seconds);
    tween.list = &list;
    tween.object = &object;
    list[&object] = tween.id;
    return tween;
}

Tween& Tweens::Move(SceneObject& object, Vec3 to, float seconds) {
    Tween& tween = BeginOnly(moves, object, seconds);
    auto from = std::make_shared<Vec3>();
    tween.begin = [&object, from] { *from = object.Position(); };
    tween.apply = [&object, from, to](float share) { object.SetPosition(Mix(*from, to, share)); };
    return tween;
}

Tween& Tweens::Move(SceneObject& object, Handle<SceneObject> target, float seconds) {
    struct Way {
        Vec3 from, to;
    };
    Tween& tween = BeginOnly(moves, object, seconds);
    auto way = std::make_shared<Way>();
    // The goal starts as the object's own place, so without a target from the outset it stays
    // where it is.
    tween.begin = [&object, way] { way->from = way->to = object.Position(); };
    tween.apply = [&object, way, target](float share) {
        // Where the target goes missing, its last place is the goal.
        if (target) way->to = target->Position();
        object.SetPosition(Mix(way->from, way->to, share));
    };
    return tween;
}

Tween& Tweens::Scale(SceneObject& object, Vec3 to, float seconds) {
    Tween& tween = BeginOnly(scalings, object, seconds);
    auto from = std::make_shared<Vec3>();
    tween.begin = [&object, from] { *from = object.LocalScale(); };
    tween.apply = [&object, from, to](float share) { object.SetLocalScale(Mix(*from, to, share)); };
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

// Frees the place and the object's entry at once, but leaves the Tween itself in the running list,
// as one of its callbacks may be calling this. Run retires it later. Ids that are no longer valid
// are ignored.
void Tweens::Cancel(TweenId id) {
    if (!Find(id)) return;
    Tween& tween = *places[id.place];
    tween.cancelled = true;
    if (tween.list) tween.list->erase(tween.object);
    places[id.place] = nullptr;
    ++generations[id.place];
    freePlaces.push_back(id.place);
}

void Tweens::Cancel(const SceneObject& object) {
    for (const TweensByObject* list : {&moves, &scalings}) {
        if (const auto running = list->find(&object); running != list->end()) Cancel(running->second);
    }
}

// False when it is over.
bool Tweens::Step(Tween& tween) {
    const Clock& clock = Clock::Current();
    if (tween.cancelled || (tween.hasOwner && !tween.owner)) return false;
    // The frame in which it was started doesn't count towards its time.
    if (tween.begunIn == clock.Frame()) return true;

    tween.elapsed += clock.ScaledStep();
    if (tween.elapsed.count() < 0) return true;
    if (!tween.started) {
        tween.started = true;
        if (tween.begin) tween.begin();
    }
    // A duration of zero ends here at once, which also keeps the division below from dividing by
    // zero.
    const bool ends = tween.elapsed >= tween.duration;
    const float time =
        ends ? 1 : static_cast<float>(tween.elapsed.count()) / static_cast<float>(tween.duration.count());
    const float share = Engine::Ease(tween.easing, time);
    tween.apply(share);
    // The callback may have cancelled its own tween, in which case the completion is skipped even
    // on the last step.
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
            // The reference leads to the Tween, not to its slot in the vector, so it holds when a
            // callback appends and the vector moves.
            goesOn = Step(*running[i]);
        } catch (...) {
            LogError("A tween ended because its callback failed: " + Describe(CaughtException()));
        }
        if (!goesOn) Retire(std::move(running[i]));
    }
    // Retired slots are null until now, so that indexes stay right during the loop; the others
    // keep their order.
    std::erase(running, nullptr);
}

void Tweens::Retire(std::unique_ptr<Tween> tween) {
    // Has no effect when the tween was cancelled or completed before; it counts for one whose
    // owner is gone or whose callback threw.
    Cancel(tween->id);
    *tween = Tween();
    spare.push_back(std::move(tween));
}

}  // namespace Engine
