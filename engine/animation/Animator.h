#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/animation/AnimatorController.h"
#include "engine/core/Event.h"
#include "engine/scene/Looks.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

// Plays the states of a controller on its object and those below it.
class Animator : public Component {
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
    // The length of a clip, or 0 if the controller has none of that name.
    float ClipLength(Name clip) const;

    // Moves on by hand; 0 applies the pose of this moment.
    void Advance(float seconds);

    // Raised when a state is left, with the state's name.
    Event<Name> stateLeft;

    // A state's speed times this.
    float speed = 1;

    void WhenCreated() override;
    void WhenEnabled() override;
    void WhenDisabled() override;
    void WhenDestroyed() override;

private:
    friend class Animators;

    // The object that a track moves, and the pose it had before.
    struct Target {
        Handle<SceneObject> object;
        HasColor* color = nullptr;
        HasSprite* sprite = nullptr;
        HasGroupAlpha* group = nullptr;
        Vec3 position;
        Quaternion rotation;
        Vec3 scale;
    };
    struct Playing {
        const AnimatorState* state = nullptr;
        std::vector<int> targets;  // one for each track, then one for each row of sprites
        double time = 0;
        std::size_t nextEvent = 0;
        std::uint32_t plays = 0;
        bool settled = false;  // the last pose stands, and nothing follows
    };

    void Load();
    void SetParameter(Name parameter, float value);
    void FollowTransitions(int layer);
    int TargetAt(const std::string& path);
    void Enter(int layer, const AnimatorState* state);
    void AdvanceLayer(int layer, float seconds);
    void CallEvents(int layer, double until);
    void Pose(Playing& playing);
    void Apply(Target& target, AnimatedProperty property, float value) const;
    bool IsSettled() const;

    std::string controller;
    bool unscaled = false;

    std::shared_ptr<const AnimatorController> data;
    std::vector<Playing> layers;
    std::vector<Target> targets;
    std::vector<std::string> targetPaths;
    std::vector<Name> triggers;
    OrderedMap<Name, float> parameters;
    bool running = false;
};

// The animators that have something to play. One that stands still costs nothing.
class Animators : public Service<Animators> {
public:
    void Run();

private:
    friend class Animator;
    void Add(Animator& animator);
    void Remove(Animator& animator);

    std::vector<Animator*> running;
};

}  // namespace Engine
