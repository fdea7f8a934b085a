#pragma once

#include <concepts>
#include <cstdint>
#include <string>
#include <utility>

#include "engine/core/Event.h"
#include "game/state/StoredEntry.h"

namespace Game {

// A stored value that touches the store only when it is used, so that it may be made before there is one. Its
// default is never written, and its listeners are told only of a real change.
template <class T>
class PersistentField {
public:
    PersistentField(std::string persistenceKey, T defaultValue)
        : entry(std::move(persistenceKey)),
          defaultValue(defaultValue) {}

    T Value() const { return entry.Read().value_or(defaultValue); }
    operator T() const { return Value(); }

    void SetValue(T value) {
        const bool changes = value != Value();
        entry.Write(value);
        if (changes) OnValueChanged();
    }

    Engine::Event<> OnValueChanged;

private:
    StoredEntry<T> entry;
    T defaultValue;
};

using PlayerPrefsIntField = PersistentField<std::int32_t>;
using PlayerPrefsBoolField = PersistentField<bool>;
using PlayerPrefsLongField = PersistentField<std::int64_t>;

}  // namespace Game
