#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/animation/Animated.h"
#include "engine/animation/AnimatorController.h"
#include "engine/core/Event.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

// Plays the states of a controller on its object and those below it. When its object was hidden, it begins
// anew.
class Animator : public Component, public PlaysAnimations {
public:
    static auto Fields() { return Members<&Animator::controller, &Animator::unscaled>(); }
    static auto Operations() { return Members<&Animator::PlayState, &Animator::Trigger>(); }

    // What a layer is doing now. Without a state everything is empty.
    struct StateInfo {
        Name state;
        Name clip;
        float length = 0;
        // 0 at the state's start, 1 at the end of its first run; goes on growing while it repeats.
        float normalizedTime = 0;
    };

    void SetController(const std::string& name);

    // Begins a state at once, from its start, also when it is playing already. An empty name changes nothing;
    // an unknown one is logged, and ends in the next frame like a state without length.
    void Play(Name state, int layer = 0);
    void PlayState(const std::string& state) { Play(state); }

    // These may change the state inside the call. A trigger that opens no way yet stays set.
    void SetTrigger(Name trigger);
    void Trigger(const std::string& trigger) { SetTrigger(trigger); }
    void ResetTrigger(Name trigger) { std::erase(triggers, trigger); }
    void SetInteger(Name parameter, int value) { SetParameter(parameter, static_cast<float>(value)); }
    void SetBool(Name parameter, bool value) { SetParameter(parameter, value ? 1.0f : 0.0f); }

    StateInfo CurrentState(int layer = 0) const;
    bool IsInState(Name state, int layer = 0) const;
    bool HasClip(Name clip) const { return FindClip(clip) != nullptr; }
    bool HasState(Name state, int layer = 0) const;

    // What its states move or call that its object lacks: asked of every template by a test.
    std::vector<std::string> Faults() const;

    void PlayAnimation(Name animation, bool loop, float from = 0) override;
    void Advance(float seconds) override;

    // Raised when a state is left, with the state's name.
    Event<Name> stateLeft;

    // A state's speed times this.
    float speed = 1;

    void WhenCreated() override;
    void WhenEnabled() override;
    void WhenDisabled() override;

private:
    struct Playing {
        const AnimatorState* state = nullptr;
        MovedObjects::Places moved;
        bool loops = false;
        double time = 0;
        std::size_t nextEvent = 0;
        std::uint32_t play = 0;  // no two have the same number
        bool ended = false;      // the last pose stands
    };

    void Load();
    const AnimatorState* FindClip(Name clip) const;
    void EnterFirstStates();
    void SetParameter(Name parameter, float value);
    void FollowTransitions(int layer);
    void Enter(int layer, const AnimatorState* state);
    void AdvanceLayer(int layer, float seconds);
    void CallEvents(int layer, double until);
    void Pose(const Playing& playing);
    bool IsStillPlaying(int layer, std::uint32_t play) const;
    bool IsAtRest() const override;

    std::string controller;

    std::shared_ptr<const AnimatorController> data;
    std::vector<Playing> layers;
    std::uint32_t lastPlay = 0;
    MovedObjects objects;
    std::vector<Name> triggers;
    OrderedMap<Name, float> parameters;
};

}  // namespace Engine
