#pragma once

#include <string>

#include "engine/core/EnumNames.h"
#include "engine/scene/World.h"

namespace Engine {

// A manager of which the game has one: `class LeaguesManager : public Singleton<LeaguesManager>`.
// It registers itself when created; a later one takes its place without destroying it. One that stands in a
// scene goes with the scene, one that was made on demand stays.
template <class T>
class Singleton : public Component {
public:
    // Finds the manager among the loaded objects, or makes it.
    static T& Instance() {
        if (!instance) instance = World::Current().FindOfType<T>();
        if (!instance) {
            SceneObject& object = World::Current().Create(std::string(TypeName()));
            object.KeepAcrossScenes();
            instance = object.Add<T>();
        }
        return *instance;
    }
    // Never searches or makes one.
    static bool DoesInstanceExist() { return static_cast<bool>(instance); }
    // Promised to other programs.
    static bool InstanceIs(const T& other) { return instance.Get() == &other; }

    // Managers that override this call it first.
    void WhenCreated() override { instance = static_cast<T*>(this); }

private:
    static constexpr std::string_view TypeName() { return Detail::SpelledType<T>(); }

    static inline Handle<T> instance;
};

}  // namespace Engine
