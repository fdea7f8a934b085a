#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/events/RankingList.h"
#include "game/scenes/Popup.h"

namespace Game {

// How the player's league has ended. Whoever has seen it goes on into the next one.
class LeaguesFinalResultsPopup : public Popup {
public:
    static auto Fields() {
        using Self = LeaguesFinalResultsPopup;
        return Popup::Fields() + Engine::Members<&Self::divisionBadge, &Self::ribbon, &Self::title,
                                                 &Self::comfort, &Self::ranking, &Self::continueButton>();
    }
    static auto Operations() {
        return Popup::Operations() + Engine::Members<&LeaguesFinalResultsPopup::OnContinueClicked>();
    }

    void OnContinueClicked() { Start(GoOn()); }

    void FirstFrame() override;

private:
    Engine::Routine GoOn();

    Engine::Handle<Engine::Image> divisionBadge, ribbon;
    Engine::Handle<Engine::Label> title;
    Engine::Handle<Engine::SceneObject> comfort;  // for whoever has fallen
    Engine::Handle<RankingList> ranking;
    Engine::Handle<Engine::SceneObject> continueButton;
};

}  // namespace Game
