#pragma once

#include "game/state/GlobalManager.h"

namespace Game {

// During the tournament, lights and flags move behind the park.
class TournamentLights : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<&TournamentLights::lights>(); }

    void WhenCreated() override {
        GlobalManager::Instance().roundChanged.Subscribe(Engine::Handle(*this),
                                                         [this] { PlayMainAnimation(); });
        PlayMainAnimation();
    }

private:
    void PlayMainAnimation() { lights->SetActive(static_cast<bool>(GlobalManager::Instance().round)); }

    Engine::Handle<Engine::SceneObject> lights;
};

}  // namespace Game
