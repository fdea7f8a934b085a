#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/animation/AnimationMoves.h"
#include "engine/core/Name.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Service.h"
#include "engine/data/Json.h"

namespace Engine {

struct AnimationEvent {
    float time = 0;
    std::string operation;
    std::string argument;
};

// One state of an animator: how long it lasts, what it moves, and what it calls on the way.
struct AnimatorState : AnimationMoves {
    Name name;
    // What is played; states may share a clip, and waits can be for a clip. Its own name when not given.
    Name clip;
    float length = 0;
    float speed = 1;
    bool loop = false;
    // Follows when the state has played to its end.
    Name next;
    std::vector<AnimationEvent> events;
};

// A way from one state, or from any, that opens when all it asks for holds.
struct AnimatorTransition {
    Name from;  // empty: any state
    Name to;
    Name trigger;
    OrderedMap<Name, float> when;  // parameters and the values they must have; truth values are 1 and 0
};

struct AnimatorLayer {
    Name name;
    std::vector<AnimatorState> states;  // the first is where it begins
    std::vector<AnimatorTransition> transitions;

    const AnimatorState* Find(Name state) const;  // by its name, or "Layer.State"
};

// How a kind of object can move: the states of its animators, shared by all of them. "animators/NAME.json":
//
//     { "states": {
//         "Idle":    { "length": 2, "loop": true,
//                      "tracks": { "Head": { "Rotation": [[0, -2], [1, 2], [2, -2]] } } },
//         "Pressed": { "length": 0.14, "next": "Idle",
//                      "tracks": { "": { "Scale": [[0, 1], [0.05, 0.94], [0.14, 1]] } },
//                      "events": [[0.1, "PlaySound", "tap"]] } },
//       "transitions": [ { "to": "Pressed", "trigger": "Press" } ] }
//
// "controller" adds the states of another that this one lacks. Several layers stand in a list "layers".
struct AnimatorController {
    std::string name;
    std::vector<AnimatorLayer> layers;

    static AnimatorController Read(const std::string& name, const Json& json);
};

// The controllers read so far. A missing or broken one is logged once and given as one without states.
class AnimatorControllers : public Service<AnimatorControllers> {
public:
    std::shared_ptr<const AnimatorController> Get(const std::string& name);
    // One made in code instead of read from a file.
    void Put(const std::string& name, std::shared_ptr<const AnimatorController> controller) {
        controllers.Set(name, std::move(controller));
    }

private:
    OrderedMap<std::string, std::shared_ptr<const AnimatorController>> controllers;
};

}  // namespace Engine
