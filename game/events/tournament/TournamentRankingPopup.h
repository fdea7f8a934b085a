#pragma once

#include "engine/async/Task.h"
#include "game/events/RankingList.h"
#include "game/scenes/Popup.h"
#include "game/ui/GenericTimer.h"
#include "localization/LocalizedText.h"

namespace Game {

// How the players of a tournament stand. Once it has ended, whoever has won something leaves by collecting
// it: see TournamentResults.
class TournamentRankingPopup : public Popup {
public:
    static auto Fields() {
        using Self = TournamentRankingPopup;
        return Popup::Fields() + Engine::Members<&Self::title, &Self::timer, &Self::whileItLasts,
                                                 &Self::onceItIsOver, &Self::waiting, &Self::ranking>();
    }

    void FirstFrame() override;

private:
    Engine::Task<> Ask();

    Engine::Handle<Vuderaz::Localization::LocalizedText> title;
    Engine::Handle<GenericTimer> timer;
    std::vector<Engine::Handle<Engine::SceneObject>> whileItLasts, onceItIsOver;
    Engine::Handle<Engine::SceneObject> waiting;  // until the ranking is there
    Engine::Handle<RankingList> ranking;
};

}  // namespace Game
