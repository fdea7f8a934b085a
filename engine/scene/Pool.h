#pragma once

#include <algorithm>
#include <vector>

#include "engine/animation/Tweens.h"
#include "engine/scene/Templates.h"

namespace Engine {

// Keeps copies of one template for a level that shows many of them, so that nothing is made or destroyed
// while it is played. It never refuses: an empty pool makes one more. The one given back last comes out
// first.
//
// T is the component that users handle. What differs between kinds of pool stands in the virtual steps.
template <class T>
class Pool : public Component {
public:
    static auto Fields() { return Members<&Pool::prefab, &Pool::initialSize>(); }

    Template<T> prefab;
    int initialSize = 0;

    // Takes everything back and makes the first copies.
    void Initialize() {
        Reset();
        allInstances.clear();
        for (int i = 0; i < initialSize; ++i) {
            T& instance = CreateInstance();
            Store(instance);
        }
    }

    T& GetObject() {
        T* instance = nullptr;
        if (instances.empty()) {
            instance = &CreateInstance();
        } else {
            instance = instances.back();
            instances.pop_back();
        }
        // Handles to what it was before are dead by now; those to what it becomes begin here.
        WhenTaken(*instance);
        instance->Object().SetActive(true);
        return *instance;
    }

    // Giving back what is free already changes nothing.
    void ReturnObject(T& instance) {
        WhenReturned(instance);
        Tweens::Current().Cancel(instance.Object());
        Store(instance);
    }

    // Takes back every copy made since `Initialize`, wherever it is.
    void Reset() {
        // One that goes may have others made.
        for (std::size_t i = 0; i < allInstances.size(); ++i) {
            WhenReset(*allInstances[i]);
            ReturnObject(*allInstances[i]);
        }
    }

    std::size_t FreeCount() const { return instances.size(); }

protected:
    virtual void WhenTaken(T&) {}
    virtual void WhenReturned(T&) {}
    // Brings one back to what a new copy would be, before it is returned.
    virtual void WhenReset(T&) {}
    // Lets a new copy know its pool.
    virtual void WhenMade(T&) {}

private:
    T& CreateInstance() {
        T& instance = prefab.Make(&Object());
        WhenMade(instance);
        allInstances.push_back(&instance);
        return instance;
    }

    void Store(T& instance) {
        SceneObject& object = instance.Object();
        object.SetActive(false);
        object.SetParent(&this->Object(), false);
        if (std::ranges::find(instances, &instance) != instances.end()) return;
        object.RenewAllHandles();
        instances.push_back(&instance);
    }

    std::vector<T*> instances;
    std::vector<T*> allInstances;
};

// The way back for whatever came out of a pool.
template <class T>
class PooledGeneric : public Component {
public:
    Handle<Pool<T>> pool;
};

}  // namespace Engine
