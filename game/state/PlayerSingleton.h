#pragma once

#include <utility>

#include "engine/scene/Singleton.h"
#include "game/state/GlobalManager.h"

namespace Game {

// The usual kind of manager. When another player begins on this device, its `ForgetPlayer` drops what it
// holds of the one before; what is `Stored` goes by itself. Who has nothing else says so: `void
// ForgetPlayer() {}`.
template <class T>
class PlayerSingleton : public Engine::Singleton<T> {
public:
    static T& Instance() {
        T& manager = Engine::Singleton<T>::Instance();
        if (!std::exchange(manager.isListening, true))
            GlobalManager::Instance().anotherPlayerBegins.Subscribe(Engine::Handle<T>(manager),
                                                                    [&manager] { manager.ForgetPlayer(); });
        return manager;
    }

private:
    bool isListening = false;
};

}  // namespace Game
