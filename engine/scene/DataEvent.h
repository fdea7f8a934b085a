#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "engine/data/Json.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

class References;

// An event whose listeners are set in data, by code, or both: a button's click, a clip that has ended. In
// data it is a text or a list of them, each "Path/To/Object:Operation" or
// "Path/To/Object:Operation=argument"; without a path the operation is one of the object itself. Copies keep
// what data set, not what code added.
class DataEvent {
public:
    DataEvent() = default;
    DataEvent(const DataEvent& other) : calls(other.calls) {}
    DataEvent& operator=(const DataEvent& other) { return calls = other.calls, *this; }

    Subscription AddListener(std::function<void()> listener) {
        return listeners.Subscribe(std::move(listener));
    }
    // Dropped when its owner goes.
    template <class Owner>
    Subscription AddListener(Handle<Owner> owner, std::function<void()> listener) {
        return listeners.Subscribe(owner, std::move(listener));
    }
    void RemoveListener(Subscription listener) { listeners.Unsubscribe(listener); }
    // Those that code added.
    void RemoveAllListeners() { listeners.Clear(); }
    bool HasListeners() const { return !calls.empty() || listeners.HasHandlers(); }

    // First what data set, in its order, then what code added.
    void Raise() const;
    void operator()() const { Raise(); }

    void RedirectTo(const Copies& copies);
    friend void ReadFrom(const Json& json, DataEvent& event, References* references);

private:
    struct Call {
        Handle<SceneObject> target;
        std::string operation;
        Argument argument;
    };
    void Add(const std::string& text, References& references);

    std::vector<Call> calls;
    Event<> listeners;
};

}  // namespace Engine
