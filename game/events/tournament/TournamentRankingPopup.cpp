#include "game/events/tournament/TournamentRankingPopup.h"

#include "game/events/tournament/Tournament.h"
#include "game/ui/LoadingWheel.h"

namespace Game {

void TournamentRankingPopup::FirstFrame() {
    const Tournament& tournament = Tournament::Instance();
    const bool isOver = tournament.TournamentRewardAvailable();
    title->SetText(isOver ? "final_results" : "area_tournament");
    for (const auto& part : whileItLasts) part->SetActive(!isOver);
    for (const auto& part : onceItIsOver) part->SetActive(isOver);
    timer->Setup(tournament.EndsAt());
    Start(ShowRanking());
}

Engine::Routine TournamentRankingPopup::ShowRanking() {
    const auto asking = Tournament::Instance().LoadLeaderboardFromServer();
    LoadingWheel::ShowDuring(asking);
    const auto places = co_await asking;
    if (places) ranking->Show(*places);
}

}  // namespace Game
