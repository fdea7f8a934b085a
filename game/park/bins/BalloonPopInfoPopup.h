#pragma once

#include "game/scenes/Popup.h"
#include "game/server/RaidState.h"
#include "localization/LocalizedText.h"

namespace Game {

// Tells what raids are, under the name of the park that the next one goes to.
class BalloonPopInfoPopup : public Popup {
public:
    static auto Fields() { return Popup::Fields() + Engine::Members<&BalloonPopInfoPopup::playerParkName>(); }

    void WhenCreated() override {
        Popup::WhenCreated();
        playerParkName->SetTokens(RaidState::Instance().CurrentTarget().name);
    }

private:
    Engine::Handle<Vuderaz::Localization::LocalizedText> playerParkName;
};

}  // namespace Game
