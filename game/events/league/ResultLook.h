#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/ui/Edges.h"
#include "localization/LocalizedText.h"
#include "protocol/league.pb.h"

namespace Game {

// What a ribbon says of a league's end.
struct ResultLook {
    static const ResultLook& Of(protos::LeagueResult result) {
        static constexpr ResultLook looks[] = {{"league_results", "ui/ribbon-blue", Edges::blue},
                                               {"league_promoted", "ui/ribbon-green", Edges::green},
                                               {"league_stayed", "ui/ribbon-blue", Edges::blue},
                                               {"league_demoted", "ui/ribbon-red", Edges::red}};
        return looks[protos::LeagueResult_IsValid(result) ? result : protos::LEAGUE_RESULT_UNKNOWN];
    }
    void Show(Engine::Image& ground, Vuderaz::Localization::LocalizedText& title) const {
        title.SetText(text);
        Dye(ground, *title.Get<Engine::Label>());
    }
    // In its colours only.
    void Dye(Engine::Image& ground, Engine::Label& title) const {
        ground.SetSprite(ribbon);
        title.WearEdge(edge);
    }

    const char* text;
    const char* ribbon;
    Engine::Color edge;
};

}  // namespace Game
