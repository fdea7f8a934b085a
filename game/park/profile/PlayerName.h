#pragma once

#include "engine/ui/Label.h"
#include "game/park/profile/Profile.h"
#include "localization/Localizer.h"

namespace Game {

// Shows what the player is called, or that they may choose a name.
class PlayerName : public Engine::Component {
public:
    void WhenCreated() override {
        const auto show = [this](const std::string& name) {
            const bool isChosen = Profile::Instance().HasOwnName();
            Get<Engine::Label>()->SetText(
                isChosen ? name : Vuderaz::Localization::Localizer::Localize("your_name").text);
        };
        show(Profile::Instance().name.Get());
        Profile::Instance().name.Subscribe(Engine::Handle<PlayerName>(this), show);
    }
};

}  // namespace Game
