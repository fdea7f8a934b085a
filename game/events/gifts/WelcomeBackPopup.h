#pragma once

#include "engine/ui/Label.h"
#include "game/events/gifts/GiftPopup.h"
#include "game/park/profile/Profile.h"
#include "localization/Localizer.h"

namespace Game {

// Greets players by the name that they have chosen.
class WelcomeBackPopup : public GiftPopup {
public:
    static auto Fields() {
        return GiftPopup::Fields() + Engine::Members<&WelcomeBackPopup::title, &WelcomeBackPopup::name>();
    }

    void WhenCreated() override {
        GiftPopup::WhenCreated();
        using Vuderaz::Localization::Localizer;
        const Profile& player = Profile::Instance();
        title->SetText(Localizer::Localize(player.HasOwnName() ? "welcome_back_to" : "welcome_back"));
        name->Object().SetActive(player.HasOwnName());
        name->SetText(Localizer::Localize("welcome_back_name", player.name.Get()));
    }

private:
    Engine::Handle<Engine::Label> title, name;
};

}  // namespace Game
