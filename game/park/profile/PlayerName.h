#pragma once

#include "engine/ui/Label.h"
#include "game/park/profile/Profile.h"

namespace Game {

// Shows what the player is called.
class PlayerName : public Engine::Component {
public:
    void WhenCreated() override {
        const auto show = [this](const std::string& name) { Get<Engine::Label>()->SetText(name); };
        show(Profile::Instance().name.Get());
        Profile::Instance().name.Subscribe(Engine::Handle<PlayerName>(this), show);
    }
};

}  // namespace Game
