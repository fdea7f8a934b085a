#pragma once

#include "engine/scene/Singleton.h"
#include "engine/scene/Templates.h"
#include "engine/storage/Content.h"

namespace Engine {

// A manager that brings looks and fields along: made on demand, it's a copy of the template of its name,
// "templates/LeaguesManager.json", where there is one. Promised to other programs.
template <class T>
class AutoLoadSingleton : public Singleton<T> {
public:
    static T& Instance() {
        const std::string name(Detail::SpelledType<T>());
        const bool stands = Singleton<T>::DoesInstanceExist() || World::Current().FindOfType<T>();
        if (!stands && Content::Current().Exists("templates/" + name))
            Templates::Current().Make(name).KeepAcrossScenes();
        return Singleton<T>::Instance();
    }
};

}  // namespace Engine
