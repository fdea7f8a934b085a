#include "game/events/tournament/EndOfContentRankingPopup.h"

#include "game/events/tournament/EndOfContentTournamentManager.h"
#include "game/ui/LoadingWheel.h"

namespace Game {

void EndOfContentRankingPopup::FirstFrame() {
    const EndOfContentTournamentManager& tournament = EndOfContentTournamentManager::Instance();
    const bool isOver = tournament.TournamentRewardAvailable();
    title->SetText(isOver ? "final_results" : "area_tournament");
    for (const auto& part : whileItLasts) part->SetActive(!isOver);
    for (const auto& part : onceItIsOver) part->SetActive(isOver);
    timer->Setup(tournament.EndsAt());
    Start(ShowRanking());
}

Engine::Routine EndOfContentRankingPopup::ShowRanking() {
    const auto asking = EndOfContentTournamentManager::Instance().LoadLeaderboardFromServer();
    LoadingWheel::ShowDuring(asking);
    const auto places = co_await asking;
    if (places) ranking->Show(*places);
}

}  // namespace Game
