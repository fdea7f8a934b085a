#include "engine/animation/Animator.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Journal.h"
#include "engine/scene/World.h"

namespace Engine {
namespace {

// Stands in for a state that the controller lacks, so that whoever waits for its end goes on.
const AnimatorState noState{};

}  // namespace

void Animator::WhenCreated() {
    if (!data) Load();
}

void Animator::Load() {
    data = AnimatorControllers::Current().Get(controller);
    objects.Clear();
    EnterFirstStates();
}

void Animator::EnterFirstStates() {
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
    // After a stay in its pool it knows none of them any more.
    for (Playing& playing : layers) {
        if (playing.state) playing.moved = objects.Find(*playing.state, Object(), controller);
    }
    if (!IsAtRest()) StartMoving();
}

void Animator::WhenDisabled() {
    StopMoving();
    if (Object().IsActive()) return;
    objects.PutBack();
    triggers.clear();
    parameters.Clear();
    EnterFirstStates();
}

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
    const std::uint32_t play = ++lastPlay;
    playing = {state, objects.Find(*state, Object(), controller), state->loop, 0, 0, play, false};
    Pose(playing);
    if (IsInPlay()) StartMoving();
    if (left && left != state) stateLeft(left->name);
    if (IsStillPlaying(layer, play)) FollowTransitions(layer);
}

bool Animator::IsStillPlaying(int layer, std::uint32_t play) const {
    return layer < static_cast<int>(layers.size()) && layers[layer].play == play;
}

void Animator::PlayAnimation(Name animation, bool loop, float from) {
    Play(animation);
    if (animation.Empty() || !layers.front().state) return;
    Playing& playing = layers.front();
    playing.loops = loop && playing.state->length > 0;
    playing.time = from;
    // What lies before the moment it begins at is skipped.
    const auto& events = playing.state->events;
    while (playing.nextEvent < events.size() && events[playing.nextEvent].time < from) ++playing.nextEvent;
    Pose(playing);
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
                                         : static_cast<float>(playing.ended);
    return {state.name, state.clip, state.length, share};
}

bool Animator::IsInState(Name state, int layer) const {
    return HasState(state, layer) && data->layers[layer].Find(state) == layers[layer].state;
}

bool Animator::HasState(Name state, int layer) const {
    return data && layer < static_cast<int>(data->layers.size()) && data->layers[layer].Find(state);
}

const AnimatorState* Animator::FindClip(Name clip) const {
    if (!data) return nullptr;
    for (const AnimatorLayer& layer : data->layers) {
        const auto state = std::ranges::find(layer.states, clip, &AnimatorState::clip);
        if (state != layer.states.end()) return &*state;
    }
    return nullptr;
}

void Animator::Advance(float seconds) {
    for (std::size_t layer = 0; layer < layers.size(); ++layer)
        AdvanceLayer(static_cast<int>(layer), seconds);
}

void Animator::AdvanceLayer(int layer, float seconds) {
    if (!layers[layer].state) return;
    if (layers[layer].ended) {
        const AnimatorState& over = *layers[layer].state;
        if (over.next.Empty() || seconds == 0) return;
        const double late = layers[layer].time - over.length;
        const auto own = data;
        Enter(layer, own->layers[layer].Find(over.next));
        // Whoever heard of the end may have hidden it, or given it another controller.
        if (!IsInPlay() || data != own) return;
        layers[layer].time = late;
    }
    const AnimatorState& state = *layers[layer].state;
    const std::uint32_t play = layers[layer].play;
    const double before = layers[layer].time;
    const double now = before + static_cast<double>(seconds) * state.speed * speed;
    layers[layer].time = now;
    Pose(layers[layer]);

    // What comes or goes by it, or an event, may play another state: then this one has nothing more to say.
    if (!IsStillPlaying(layer, play)) return;
    if (layers[layer].loops) {
        for (double round = std::floor(before / state.length); round < std::floor(now / state.length);
             ++round) {
            CallEvents(layer, state.length);
            if (!IsStillPlaying(layer, play)) return;
            layers[layer].nextEvent = 0;
        }
        CallEvents(layer, std::fmod(now, state.length));
        return;
    }
    CallEvents(layer, now);
    // What follows begins in the next frame, so that those who wait for the end of this state can see it.
    if (IsStillPlaying(layer, play) && now >= state.length) layers[layer].ended = true;
}

void Animator::CallEvents(int layer, double until) {
    const AnimatorState* state = layers[layer].state;
    const std::uint32_t play = layers[layer].play;
    while (IsStillPlaying(layer, play) && layers[layer].nextEvent < state->events.size() && IsInPlay()) {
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

void Animator::Pose(const Playing& playing) {
    const double length = playing.state->length;
    const double time = playing.loops ? std::fmod(playing.time, length) : std::min(playing.time, length);
    objects.Pose(*playing.state, playing.moved, static_cast<float>(time));
}

std::vector<std::string> Animator::Faults() const {
    std::vector<std::string> faults;
    const auto controllerData = AnimatorControllers::Current().Get(controller);
    if (controllerData->layers.empty()) faults.push_back("there is no controller '" + controller + "'");
    for (const AnimatorLayer& layer : controllerData->layers) {
        for (const AnimatorState& state : layer.states) {
            const auto expect = [&](bool holds, const std::string& what) {
                if (!holds) faults.push_back(controller + "." + state.name.Text() + ": " + what);
            };
            for (const AnimationTrack& track : state.tracks)
                expect(Object().Find(track.path), "there is no object '" + track.path + "'");
            for (const AnimationSprites& sprites : state.sprites)
                expect(Object().Find(sprites.path), "there is no object '" + sprites.path + "'");
            for (const AnimationEvent& event : state.events)
                expect(Object().CanCall(event.operation, {event.argument}),
                       "nothing answers '" + event.operation + "'");
        }
    }
    return faults;
}

bool Animator::IsAtRest() const {
    return std::ranges::all_of(layers, [](const Playing& playing) {
        return !playing.state || (playing.ended && playing.state->next.Empty());
    });
}

}  // namespace Engine
