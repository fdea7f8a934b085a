#pragma once

#include <optional>
#include <string>
#include <utility>

#include "engine/core/Handle.h"
#include "game/state/StoredEntry.h"

namespace Game {

// A record of the player that outlives the run. Change `trackedObject`, then store it. One that can't be read
// any more begins anew.
template <class T>
class TrackableObject : public Engine::Handled {
public:
    // Without local storage it is a record like any other: what belongs to another player isn't kept here.
    explicit TrackableObject(std::string keyName, bool localStorage = true) {
        if (!localStorage) return;
        entry.emplace(std::move(keyName));
        RetrieveObject();
        StoreObject();
        Engine::PreferenceStore::Current().edited.Subscribe(Engine::Handle<TrackableObject>(this),
                                                            [this](const std::string& key) {
                                                                if (key == entry->Key()) RetrieveObject();
                                                            });
    }

    T trackedObject{};

    void StoreObject() const {
        if (entry) entry->Write(trackedObject);
    }
    // Goes back to what was stored last.
    T& RetrieveObject() {
        std::optional<T> stored = entry ? entry->Read() : std::nullopt;
        if (stored) trackedObject = std::move(*stored);
        return trackedObject;
    }
    // The next one with this key begins anew; this one keeps what it has.
    void DeleteKey() const {
        if (entry) entry->Delete();
    }

private:
    std::optional<StoredEntry<T>> entry;
};

}  // namespace Game
