#pragma once

#include "engine/data/DataReader.h"
#include "engine/scene/ComponentKind.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

// A field that points at another object of the same template, or at a component there. It outlasts their way
// through a pool, where handles end: the whole template goes in and comes out together.
template <class T>
class Part {
public:
    explicit operator bool() const { return object; }
    T* Get() const { return object; }
    T* operator->() const { return &**this; }
    T& operator*() const {
        if (!object) throw DeadHandleError();
        return *object;
    }

    template <class Copies>
    void RedirectTo(const Copies& copies) {
        Handle<T> target = object;
        copies.Redirect(target);
        object = target.Get();
    }
    // A path, as for a handle.
    friend void ReadFrom(const Json& json, Part& part, References* references) {
        references->WhenAllStand(ReadAs<std::string>(json), [&part](SceneObject& target) {
            if constexpr (std::is_same_v<T, SceneObject>) {
                part.object = &target;
            } else {
                part.object = target.Get<T>();
                if (!part.object) throw DataError("the object pointed at lacks the component");
            }
        });
    }

private:
    T* object = nullptr;
};

template <class T>
inline constexpr bool pointsElsewhere<Part<T>> = true;

}  // namespace Engine
