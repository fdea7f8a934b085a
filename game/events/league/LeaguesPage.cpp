#include "game/events/league/LeaguesPage.h"

#include "game/events/league/DivisionLook.h"
#include "game/events/league/LeaguesManager.h"
#include "game/server/AskUntil.h"

namespace Game {

namespace {

// Others have played since. A league that has only just opened may not have been told at all, nor how one has
// ended: by the servers' clock it may go on a little longer.
Engine::Task<> AskForRanking() {
    const Engine::Handle<LeaguesManager> leagues(LeaguesManager::Instance());
    if (!leagues->IsOpen()) co_return;
    if (!leagues->IsLeagueEnable() || leagues->Status() == protos::LEAGUE_STATUS_CALCULATING_RESULTS) {
        co_await leagues->Ask();
    }
    if (!leagues || !leagues->IsLeagueEnable()) co_return;
    co_await leagues->UpdateLeagueLeaderboard();
}

}  // namespace

std::string LeaguesPage::Badge() const {
    const LeaguesManager& leagues = LeaguesManager::Instance();
    const int rank = leagues.PlayerLeagueData().rank();
    return leagues.IsLeagueEnable() && rank > 0 ? std::to_string(rank) : "";
}

void LeaguesPage::WhenCreated() {
    LeaguesManager::Instance().onLeagueDivisionLeaderboardUpdated.Subscribe(Engine::Handle<LeaguesPage>(this),
                                                                            [this] { ShowLeague(); });
}

void LeaguesPage::WhenEnabled() {
    ShowLeague();
    Start(KeepAsking(AskForRanking));
}

void LeaguesPage::ShowLeague() {
    // Its ranking begins with the player's row, when somebody sees it.
    if (!Object().IsActive()) return;
    const LeaguesManager& leagues = LeaguesManager::Instance();
    const Division* const division = LeaguesDivisionsData::Instance().Own();
    head->SetActive(leagues.IsLeagueEnable() && division);
    Get<HomePage>()->SetWaiting(!head->IsActiveSelf() ||
                                leagues.LeagueDivisionLeaderboard().entries().empty());
    if (!head->IsActiveSelf()) return;
    badgeIcon->SetSprite(division->badge);
    divisionName->SetText(division->name);
    const auto showBonus = [](Engine::Label& label, float bonus) {
        label.Object().Parent()->SetActive(bonus > 0);
        label.SetText(DivisionLook::Percentage(bonus));
    };
    showBonus(*hourlyBonus, division->hourlyBonusMultiplier);
    showBonus(*purchaseBonus, division->purchasesBonusMultiplier);
    const bool goesOn = leagues.Status() == protos::LEAGUE_STATUS_ONGOING;
    for (Engine::SceneObject* part : {&timer->Object(), left.Get()}) part->SetActive(goesOn);
    status->Object().SetActive(!goesOn);
    status->SetText(leagues.Status() == protos::LEAGUE_STATUS_FINISHED ? "results" : "calculating");
    if (goesOn) timer->Setup(leagues.EndsAt(), [this] { ShowLeague(); });
    ranking->Show(leagues.LeagueDivisionLeaderboard());
}

}  // namespace Game
