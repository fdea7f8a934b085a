#pragma once

#include "engine/scene/Singleton.h"
#include "game/state/GlobalManager.h"

namespace Game {

// A manager that holds something of the player beside the store. When another player begins on this device,
// its `ForgetPlayer` is called, and nobody has to know it by name. What is `Stored` goes by itself.
template <class T>
class PlayerSingleton : public Engine::Singleton<T> {
public:
    // Managers that override this call it first.
    void WhenCreated() override {
        Engine::Singleton<T>::WhenCreated();
        T& self = static_cast<T&>(*this);
        GlobalManager::Instance().anotherPlayerBegins.Subscribe(Engine::Handle<T>(self),
                                                                [&self] { self.ForgetPlayer(); });
    }
};

}  // namespace Game
