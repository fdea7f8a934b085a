#pragma once

#include <vector>

#include "engine/scene/Templates.h"
#include "engine/ui/ScrollView.h"
#include "game/events/league/LeaguesDivisionUIContainer.h"
#include "game/scenes/Popup.h"

namespace Game {

struct LeagueOutcome;

// The ladder of all divisions, with the player's picture at theirs. After a league they are seen to climb or
// to fall, and it closes by itself.
class LeagueProgressionPopup : public Popup {
public:
    static auto Fields() {
        using Self = LeagueProgressionPopup;
        return Popup::Fields() +
               Engine::Members<&Self::scrollRect, &Self::rungs, &Self::rung, &Self::player, &Self::arrow,
                               &Self::ribbon, &Self::title, &Self::closeButton>();
    }

    static LeagueProgressionPopup* Show(const LeagueOutcome& outcome);

    void WhenCreated() override;
    void FirstFrame() override;

private:
    LeaguesDivisionUIContainer& RungOf(protos::LeagueDivision division) const;
    // Where the view has to stand to show a rung in its middle.
    Engine::Vec2 ViewOf(const LeaguesDivisionUIContainer& at) const;
    void PlaceBeside(const LeaguesDivisionUIContainer& at);
    Engine::Routine Climb(protos::LeagueDivision to);

    Engine::Handle<Engine::ScrollView> scrollRect;
    Engine::Handle<Engine::SceneObject> rungs;
    Engine::Template<LeaguesDivisionUIContainer> rung;
    Engine::Handle<Engine::SceneObject> player;
    Engine::Handle<Engine::Image> arrow, ribbon;  // beside the player while they move
    Engine::Handle<Vuderaz::Localization::LocalizedText> title;
    Engine::Handle<Engine::SceneObject> closeButton;

    std::vector<LeaguesDivisionUIContainer*> ladder;  // the highest first
    protos::LeagueDivision playerDivision{}, nextDivision{};
};

}  // namespace Game
