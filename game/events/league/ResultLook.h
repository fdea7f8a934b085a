#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "localization/LocalizedText.h"
#include "protocol/league.pb.h"

namespace Game {

// What a ribbon says of a league's end.
struct ResultLook {
    static const ResultLook& Of(protos::LeagueResult result) {
        static constexpr ResultLook looks[] = {
            {"league_results", "ui/ribbon-blue", {0.082f, 0.314f, 0.58f, 1}},
            {"league_promoted", "ui/ribbon-green", {0.114f, 0.42f, 0.102f, 1}},
            {"league_stayed", "ui/ribbon-blue", {0.082f, 0.314f, 0.58f, 1}},
            {"league_demoted", "ui/ribbon-red", {0.557f, 0.102f, 0.118f, 1}}};
        return looks[protos::LeagueResult_IsValid(result) ? result : protos::LEAGUE_RESULT_UNKNOWN];
    }
    void Show(Engine::Image& ground, Vuderaz::Localization::LocalizedText& title) const {
        ground.SetSprite(ribbon);
        title.SetText(text);
        title.Get<Engine::Label>()->WearEdge(edge);
    }

    const char* text;
    const char* ribbon;
    Engine::Color edge;
};

}  // namespace Game
