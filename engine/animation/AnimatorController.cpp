/*
 * Turns JSON into controllers and keeps each one under its name. AnimatorControllers::Get loads
 * the text, AnimatorController::Read picks one of three shapes (a list of layers, one layer on top
 * of another controller, or a single layer), and ReadLayer builds a layer from its states and
 * transitions. Faults in the data travel up as DataError until Get catches and logs them. A
 * controller that extends another comes back to Get for its base, so the base is read and stored
 * first.
 */
#include "engine/animation/AnimatorController.h"

#include <algorithm>

#include "engine/core/Journal.h"
#include "engine/data/ReadData.h"
#include "engine/storage/Content.h"

namespace Engine {
namespace {

void ReadEvents(const Json& json, AnimatorState& state) {
    for (const Json& event : json) {
        DataReader::Expect(event.is_array() && event.size() >= 2,
                           "an event is [time, operation] or has an argument");
        state.events.push_back({ReadAs<float>(event[0]), ReadAs<std::string>(event[1]),
                                event.size() > 2 ? ReadAs<std::string>(event[2]) : ""});
    }
    // Stable, so events of the same moment keep the order of the file: times 0.3, 0.1, 0.1 become
    // 0.1, 0.1, 0.3, with the two equal ones as written.
    std::ranges::stable_sort(state.events, {}, &AnimationEvent::time);
}

AnimatorState ReadState(const std::string& name, const Json& json) {
    AnimatorState state;
    state.name = state.clip = name;
    for (const auto& [key, value] : json.items()) {
        DataReader::Within(key, [&, &key = key, &value = value] {
            const DataReader reader;
            if (key == "clip") return reader.Read(value, state.clip);
            if (key == "length") return reader.Read(value, state.length);
            if (key == "speed") return reader.Read(value, state.speed);
            if (key == "loop") return reader.Read(value, state.loop);
            if (key == "next") return reader.Read(value, state.next);
            if (key == "tracks") return ReadFrom(value, static_cast<AnimationMoves&>(state));
            if (key == "events") return ReadEvents(value, state);
            throw DataError("a state has nothing of this name");
        });
    }
    // Checked after all members are read, since loop and length may come in either order. A length
    // left out is 0, so a loop without one is refused here.
    DataReader::Expect(!state.loop || state.length > 0, "a state that loops needs a length");
    return state;
}

// Refuses ways to states that the layer lacks. Empty names pass, as next may be left out and an
// empty from means any state.
void CheckWays(const AnimatorLayer& layer) {
    const auto expect = [&](Name state) {
        if (!state.Empty() && !layer.Find(state)) throw DataError("there is no state '" + state.Text() + "'");
    };
    for (const AnimatorState& state : layer.states) expect(state.next);
    for (const AnimatorTransition& transition : layer.transitions)
        expect(transition.from), expect(transition.to);
}

AnimatorLayer ReadLayer(const Json& json, const AnimatorLayer& base = {}) {
    AnimatorLayer layer;
    layer.name = json.value("name", std::string("Base"));
    for (const auto& [name, state] : json.at("states").items()) {
        DataReader::Within("states." + name, [&, &name = name, &state = state] {
            layer.states.push_back(ReadState(name, state));
        });
    }
    // The layer's own states are in already, so one of the same name wins over the base's, and its
    // own first state, if it has one, stays the beginning. Transitions of the base aren't taken
    // over.
    for (const AnimatorState& state : base.states) {
        if (!layer.Find(state.name)) layer.states.push_back(state);
    }
    if (json.contains("transitions")) {
        for (const Json& from : json["transitions"]) {
            auto& transition = layer.transitions.emplace_back();
            transition.from = from.value("from", std::string());
            transition.to = from.value("to", std::string());
            transition.trigger = from.value("trigger", std::string());
            if (!from.contains("when")) continue;
            for (const auto& [parameter, value] : from["when"].items()) {
                // For example, "Open": true and "Level": 2 ask for Open at 1 and Level at 2.
                transition.when.Set(parameter, value.is_boolean() ? static_cast<float>(value.get<bool>())
                                                                  : ReadAs<float>(value));
            }
        }
    }
    // Comes after the base's states were added, so that ways may lead to those too.
    CheckWays(layer);
    return layer;
}

}  // namespace

const AnimatorState* AnimatorLayer::Find(Name state) const {
    for (const AnimatorState& own : states) {
        if (own.name == state) return &own;
    }
    // The whole name was tried first; now what follows the layer's name is. In layer Base,
    // "Base.Idle" leads to Idle. The prefix holds at least the dot, so each round shortens the
    // name and the search ends.
    const std::string prefix = name.Text() + ".";
    if (!state.Text().starts_with(prefix)) return nullptr;
    return Find(state.Text().substr(prefix.size()));
}

AnimatorController AnimatorController::Read(const std::string& name, const Json& json) {
    AnimatorController controller{name, {}};
    try {
        if (json.contains("layers")) {
            for (const Json& layer : json["layers"]) controller.layers.push_back(ReadLayer(layer));
        } else if (json.contains("controller")) {
            const auto base = AnimatorControllers::Current().Get(json["controller"].get<std::string>());
            // Get gives a base that failed as one without layers, and refusing it makes this one
            // fail too. Of a sound base only the first layer is used.
            DataReader::Expect(!base->layers.empty(), "the controller below this one has no states");
            controller.layers.push_back(ReadLayer(json, base->layers.front()));
        } else {
            controller.layers.push_back(ReadLayer(json));
        }
    } catch (const Json::exception& error) {
        // Json's own errors, such as a missing "states", become DataError, the one kind that Get
        // catches.
        throw DataError(error.what());
    }
    return controller;
}

std::shared_ptr<const AnimatorController> AnimatorControllers::Get(const std::string& name) {
    if (const auto* known = controllers.Find(name)) return *known;
    const std::string file = "animators/" + name;
    // Stays without layers when reading throws, since it is replaced only once Read has returned.
    AnimatorController controller{name, {}};
    try {
        const std::optional<std::string> text = Content::Current().Text(file);
        if (!text) throw DataError("there is no such file");
        controller = AnimatorController::Read(name, ParseJson(*text));
    } catch (const DataError& error) {
        LogError(error.Within(file).what());
    }
    auto shared = std::make_shared<const AnimatorController>(std::move(controller));
    // A failed one is stored too, so its file isn't read again at the next Get.
    controllers.Set(name, shared);
    return shared;
}

}  // namespace Engine
