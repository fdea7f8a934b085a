#pragma once

#include <algorithm>
#include <concepts>
#include <cstdint>
#include <string>
#include <type_traits>
#include <utility>

#include "engine/core/DateTime.h"
#include "engine/core/Event.h"
#include "engine/core/Handle.h"
#include "game/state/StoredEntry.h"

namespace Game {

// A value of the player that is stored as soon as it is made, and again with every change, and that tells who
// shows it. What the store holds is the value, so that two of these with one key always agree.
template <class T>
class Trackable : public Engine::Handled {
public:
    using Handler = typename Engine::Event<const T&>::Handler;

    // Takes what is stored, else the value given.
    Trackable(std::string keyName, T initial) : entry(std::move(keyName)), last(std::move(initial)) {
        Store(Load());
    }

    // Handlers are called with the new value, once it is stored.
    Engine::Subscription Subscribe(Handler handler) {
        FollowTools();
        return onUpdated.Subscribe(std::move(handler));
    }
    template <class Owner>
    Engine::Subscription Subscribe(Engine::Handle<Owner> owner, Handler handler) {
        FollowTools();
        return onUpdated.Subscribe(owner, std::move(handler));
    }
    void Unsubscribe(Engine::Subscription subscription) { onUpdated.Unsubscribe(subscription); }

protected:
    T Load() const { return entry.Read().value_or(last); }
    void Store(T value) {
        entry.Write(value);
        last = std::move(value);
    }
    void StoreAndTell(T value) {
        Store(value);
        onUpdated(value);
    }

    const StoredEntry<T> entry;

private:
    void FollowTools() {
        if (std::exchange(followsTools, true)) return;
        Engine::PreferenceStore::Current().edited.Subscribe(Engine::Handle<Trackable>(this),
                                                            [this](const std::string& key) {
                                                                if (key == entry.Key()) onUpdated(Load());
                                                            });
    }

    T last;  // stands in once the entry was deleted
    Engine::Event<const T&> onUpdated;
    bool followsTools = false;
};

// A number or a switch.
template <class T>
class TrackableBalance : public Trackable<T> {
public:
    using Trackable<T>::Trackable;

    T Balance() const { return this->Load(); }
    // Tells also when the value stays the same.
    void Set(T value) { this->StoreAndTell(value); }
    void SetWithoutBroadcast(T value) { this->Store(value); }

    void Add(T amount, bool skipCallback = false) requires(!std::same_as<T, bool>) {
        const T sum = static_cast<T>(Stored() + amount);
        skipCallback ? SetWithoutBroadcast(sum) : Set(sum);
    }
    // Nobody owes anything: it stops at 0.
    void Deduct(T amount) requires(!std::same_as<T, bool>) {
        Set(static_cast<T>(std::max(Wide(0), Stored() - amount)));
    }

private:
    using Wide = std::conditional_t<std::is_integral_v<T>, std::int64_t, T>;

    Wide Stored() const { return this->entry.Read().value_or(T(0)); }
};

using TrackableInt = TrackableBalance<std::int32_t>;
using TrackableBool = TrackableBalance<bool>;
using TrackableFloat = TrackableBalance<float>;

class TrackableString : public Trackable<std::string> {
public:
    using Trackable::Trackable;

    std::string RetrieveString() const { return Load(); }
    void StoreString(std::string text) { StoreAndTell(std::move(text)); }
    // The text stays readable here; the next run begins with the default.
    void DeleteKey() { entry.Delete(); }
};

class TrackableDateTime : public Trackable<Engine::DateTime> {
public:
    using Trackable::Trackable;

    Engine::DateTime RetrieveDateTime() const { return Load(); }
    void StoreDateTime(Engine::DateTime value) { StoreAndTell(value); }
};

}  // namespace Game
