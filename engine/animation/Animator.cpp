#include "engine/animation/Animator.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Clock.h"
#include "engine/core/Journal.h"
#include "engine/scene/World.h"

namespace Engine {
namespace {

// Stands in for a state that the controller lacks, so that whoever waits for its end goes on.
const AnimatorState noState{};

}  // namespace

void Animator::WhenCreated() { Load(); }

void Animator::Load() {
    data = AnimatorControllers::Current().Get(controller);
    targets.clear();
    targetPaths.clear();
    layers.assign(std::max<std::size_t>(data->layers.size(), 1), {});
    for (std::size_t layer = 0; layer < data->layers.size(); ++layer) {
        const auto& states = data->layers[layer].states;
        if (!states.empty()) Enter(static_cast<int>(layer), &states.front());
    }
}

void Animator::SetController(const std::string& name) {
    controller = name;
    if (data) Load();
}

void Animator::WhenEnabled() {
    if (!IsSettled()) Animators::Current().Add(*this);
}

void Animator::WhenDisabled() { Animators::Current().Remove(*this); }

void Animator::WhenDestroyed() { Animators::Current().Remove(*this); }

void Animator::Play(Name state, int layer) {
    if (state.Empty()) return;
    if (!data) Load();
    const bool hasLayer = layer >= 0 && layer < static_cast<int>(data->layers.size());
    const AnimatorState* found = hasLayer ? data->layers[layer].Find(state) : nullptr;
    if (!found)
        LogError("Animator '" + controller + "' of '" + Object().Name() + "' has no state '" + state.Text() +
                 "'");
    Enter(hasLayer ? layer : 0, found ? found : &noState);
}

void Animator::Enter(int layer, const AnimatorState* state) {
    Playing& playing = layers[layer];
    const AnimatorState* const left = playing.state;
    const std::uint32_t plays = playing.plays + 1;
    playing = {state, {}, 0, 0, plays, false};
    for (const AnimationTrack& track : state->tracks) playing.targets.push_back(TargetAt(track.path));
    for (const AnimationSprites& sprites : state->sprites) playing.targets.push_back(TargetAt(sprites.path));
    Pose(playing);
    if (IsInPlay()) Animators::Current().Add(*this);
    if (left && left != state) stateLeft(left->name);
    if (layers[layer].plays == plays) FollowTransitions(layer);
}

void Animator::SetTrigger(Name trigger) {
    if (!data) Load();
    if (std::ranges::find(triggers, trigger) == triggers.end()) triggers.push_back(trigger);
    for (std::size_t layer = 0; layer < layers.size(); ++layer) FollowTransitions(static_cast<int>(layer));
}

void Animator::SetParameter(Name parameter, float value) {
    if (!data) Load();
    parameters.Set(parameter, value);
    for (std::size_t layer = 0; layer < layers.size(); ++layer) FollowTransitions(static_cast<int>(layer));
}

void Animator::FollowTransitions(int layer) {
    if (layer >= static_cast<int>(data->layers.size())) return;
    const AnimatorState* state = layers[layer].state;
    for (const AnimatorTransition& way : data->layers[layer].transitions) {
        if (!way.from.Empty() && (!state || way.from != state->name)) continue;
        if (!way.trigger.Empty() && std::ranges::find(triggers, way.trigger) == triggers.end()) continue;
        // Without a trigger a way from any state would lead back into its own end for ever.
        if (way.trigger.Empty() && (way.when.Empty() || (state && way.to == state->name))) continue;
        const bool open = std::ranges::all_of(way.when, [&](const auto& wanted) {
            const float* value = parameters.Find(wanted.first);
            return (value ? *value : 0) == wanted.second;
        });
        if (!open) continue;
        ResetTrigger(way.trigger);
        return Enter(layer, data->layers[layer].Find(way.to));
    }
}

Animator::StateInfo Animator::CurrentState(int layer) const {
    if (layer < 0 || layer >= static_cast<int>(layers.size()) || !layers[layer].state) return {};
    const Playing& playing = layers[layer];
    const AnimatorState& state = *playing.state;
    const float share = state.length > 0 ? static_cast<float>(playing.time / state.length)
                                         : static_cast<float>(playing.settled);
    return {state.name, state.clip, state.length, share};
}

bool Animator::IsInState(Name state, int layer) const {
    if (!data || layer >= static_cast<int>(data->layers.size())) return false;
    const AnimatorState* const named = data->layers[layer].Find(state);
    return named && named == layers[layer].state;
}

float Animator::ClipLength(Name clip) const {
    if (!data) return 0;
    for (const AnimatorLayer& layer : data->layers) {
        for (const AnimatorState& state : layer.states) {
            if (state.clip == clip) return state.length;
        }
    }
    return 0;
}

void Animator::Advance(float seconds) {
    for (std::size_t layer = 0; layer < layers.size(); ++layer)
        AdvanceLayer(static_cast<int>(layer), seconds);
}

void Animator::AdvanceLayer(int layer, float seconds) {
    if (!layers[layer].state || layers[layer].settled) return;
    const AnimatorState& state = *layers[layer].state;
    const std::uint32_t plays = layers[layer].plays;
    const double before = layers[layer].time;
    const double now = before + static_cast<double>(seconds) * state.speed * speed;
    layers[layer].time = now;
    Pose(layers[layer]);

    // An event may play another state: then this one has nothing more to say.
    if (state.loop) {
        for (double round = std::floor(before / state.length); round < std::floor(now / state.length);
             ++round) {
            CallEvents(layer, state.length);
            if (layers[layer].plays != plays) return;
            layers[layer].nextEvent = 0;
        }
        CallEvents(layer, std::fmod(now, state.length));
        return;
    }
    CallEvents(layer, now);
    if (layers[layer].plays != plays || now < state.length) return;
    if (!state.next.Empty()) return Enter(layer, data->layers[layer].Find(state.next));
    layers[layer].settled = true;
}

void Animator::CallEvents(int layer, double until) {
    const AnimatorState* state = layers[layer].state;
    const std::uint32_t plays = layers[layer].plays;
    while (layers[layer].plays == plays && layers[layer].nextEvent < state->events.size() && IsInPlay()) {
        const AnimationEvent& event = state->events[layers[layer].nextEvent];
        if (event.time > until) return;
        ++layers[layer].nextEvent;
        World::Guard(Object(), [&] {
            if (Object().Call(event.operation, {event.argument})) return;
            LogError("Nothing on '" + Object().Name() + "' answers the event '" + event.operation +
                     "' of state '" + state->name.Text() + "'");
        });
    }
}

int Animator::TargetAt(const std::string& path) {
    const auto known = std::ranges::find(targetPaths, path);
    if (known != targetPaths.end()) return static_cast<int>(known - targetPaths.begin());
    targetPaths.push_back(path);
    Target& target = targets.emplace_back();
    SceneObject* object = Object().Find(path);
    if (!object) {
        LogError("Animator '" + controller + "' moves '" + path + "', which '" + Object().Name() + "' lacks");
    } else {
        target = {*object,
                  object->Get<HasColor>(),
                  object->Get<HasSprite>(),
                  object->Get<HasGroupAlpha>(),
                  object->LocalPosition(),
                  object->LocalRotation(),
                  object->LocalScale()};
    }
    return static_cast<int>(targets.size()) - 1;
}

void Animator::Pose(Playing& playing) {
    const AnimatorState& state = *playing.state;
    const double played = state.loop ? std::fmod(playing.time, state.length)
                                     : std::min(playing.time, static_cast<double>(state.length));
    const auto time = static_cast<float>(played);
    for (std::size_t i = 0; i < state.tracks.size(); ++i) {
        Target& target = targets[playing.targets[i]];
        if (target.object) Apply(target, state.tracks[i].property, state.tracks[i].curve.At(time));
    }
    for (std::size_t i = 0; i < state.sprites.size(); ++i) {
        const Target& target = targets[playing.targets[state.tracks.size() + i]];
        const auto& keys = state.sprites[i].keys;
        const auto after =
            std::ranges::upper_bound(keys, time, {}, [](const auto& key) { return key.first; });
        if (target.object && target.sprite && after != keys.begin())
            target.sprite->SetSprite(std::prev(after)->second);
    }
}

void Animator::Apply(Target& target, AnimatedProperty property, float value) const {
    SceneObject& object = *target.object;
    const auto place = [&](float Vec3::*axis) {
        Vec3 position = object.LocalPosition();
        position.*axis = target.position.*axis + value;
        object.SetLocalPosition(position);
    };
    const auto resize = [&](bool x, bool y) {
        const Vec3 now = object.LocalScale();
        object.SetLocalScale({x ? target.scale.x * value : now.x, y ? target.scale.y * value : now.y, now.z});
    };
    switch (property) {
        case AnimatedProperty::X: return place(&Vec3::x);
        case AnimatedProperty::Y: return place(&Vec3::y);
        case AnimatedProperty::Z: return place(&Vec3::z);
        case AnimatedProperty::Rotation:
            return object.SetLocalRotation(target.rotation * Quaternion::FromEuler({0, 0, value}));
        case AnimatedProperty::Scale: return resize(true, true);
        case AnimatedProperty::ScaleX: return resize(true, false);
        case AnimatedProperty::ScaleY: return resize(false, true);
        case AnimatedProperty::Alpha:
            if (target.color) target.color->SetAlpha(value);
            return;
        case AnimatedProperty::GroupAlpha:
            if (target.group) target.group->SetGroupAlpha(value);
            return;
        case AnimatedProperty::Active: return object.SetActive(value > 0.5f);
    }
}

bool Animator::IsSettled() const {
    return std::ranges::all_of(layers,
                               [](const Playing& playing) { return !playing.state || playing.settled; });
}

void Animators::Add(Animator& animator) {
    if (animator.running) return;
    animator.running = true;
    running.push_back(&animator);
}

void Animators::Remove(Animator& animator) {
    if (!animator.running) return;
    animator.running = false;
    std::ranges::replace(running, &animator, nullptr);
}

void Animators::Run() {
    const Clock& clock = Clock::Current();
    const float scaled = clock.DeltaSeconds();
    const float unscaled = std::chrono::duration<float>(clock.UnscaledStep()).count();
    // Those that begin meanwhile are appended, and move from the next frame on.
    const std::size_t count = running.size();
    for (std::size_t i = 0; i < count; ++i) {
        Animator* animator = running[i];
        if (!animator) continue;
        animator->Advance(animator->unscaled ? unscaled : scaled);
        if (running[i] && animator->IsSettled()) Remove(*animator);
    }
    std::erase(running, nullptr);
}

}  // namespace Engine
