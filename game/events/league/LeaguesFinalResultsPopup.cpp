#include "game/events/league/LeaguesFinalResultsPopup.h"

#include "game/events/league/LeaguesManager.h"
#include "game/events/league/ResultLook.h"
#include "game/state/LeaguesDivisionsData.h"
#include "game/ui/LoadingWheel.h"

namespace Game {

void LeaguesFinalResultsPopup::FirstFrame() {
    const LeaguesManager& leagues = LeaguesManager::Instance();
    const protos::PlayerLeagueData& league = leagues.PlayerLeagueData();
    if (const Division* division = LeaguesDivisionsData::Instance().GetDivision(league.division()))
        divisionBadge->SetSprite(division->badge);
    ResultLook::Of(league.result()).Dye(*ribbon, *title);
    comfort->SetActive(league.result() == protos::LEAGUE_RESULT_DEMOTED);
    ranking->Show(leagues.LeagueDivisionLeaderboard());
}

Engine::Routine LeaguesFinalResultsPopup::GoOn() {
    continueButton->SetActive(false);
    const Engine::Task<> seeing = LeaguesManager::AckLeagueResult();
    LoadingWheel::ShowDuring(seeing);
    co_await seeing;
    Close();
}

}  // namespace Game
