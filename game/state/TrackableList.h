#pragma once

#include <utility>
#include <vector>

#include "game/state/TrackableObject.h"

namespace Game {

// A list that outlives the run. Change `elements` in place, then store them all at once.
template <class T>
class TrackableList : public TrackableObject<std::vector<T>> {
public:
    using TrackableObject<std::vector<T>>::TrackableObject;

    std::vector<T>& elements = this->trackedObject;

    void StoreList() const { this->StoreObject(); }
    std::vector<T>& RetrieveList() { return this->RetrieveObject(); }
    void Add(T item) {
        elements.push_back(std::move(item));
        StoreList();
    }
};

}  // namespace Game
