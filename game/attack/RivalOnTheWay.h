#pragma once

#include "game/attack/NextVisit.h"
#include "game/ui/PlayerPicture.h"
#include "localization/LocalizedText.h"

namespace Game {

// Shows whose park the player is on the way to.
class RivalOnTheWay : public Engine::Component {
public:
    static auto Fields() {
        return Engine::Members<&RivalOnTheWay::profileImage, &RivalOnTheWay::opponentName>();
    }

    void WhenCreated() override {
        const std::optional<Rival>& rival = NextVisit::Instance().rival;
        if (!rival) return;
        profileImage->Show(rival->picture);
        opponentName->SetText("rival_park", rival->name);
    }

private:
    Engine::Handle<PlayerPicture> profileImage;
    Engine::Handle<Vuderaz::Localization::LocalizedText> opponentName;
};

}  // namespace Game
