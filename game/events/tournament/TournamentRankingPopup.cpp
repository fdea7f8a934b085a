#include "game/events/tournament/TournamentRankingPopup.h"

#include "game/events/tournament/Tournament.h"
#include "game/server/AskUntil.h"

namespace Game {

void TournamentRankingPopup::FirstFrame() {
    const Tournament& tournament = Tournament::Instance();
    const bool isOver = tournament.TournamentRewardAvailable();
    title->SetText(isOver ? "final_results" : "area_tournament");
    for (const auto& part : whileItLasts) part->SetActive(!isOver);
    for (const auto& part : onceItIsOver) part->SetActive(isOver);
    // The final results come by themselves.
    if (!isOver) timer->Setup(tournament.EndsAt(), [this] { Close(); });
    Start(KeepAsking([this] { return Ask(); }));
}

Engine::Task<> TournamentRankingPopup::Ask() {
    const Engine::Handle<TournamentRankingPopup> self(*this);
    const auto places = co_await Tournament::Instance().LoadLeaderboardFromServer();
    if (!self || !places) co_return;
    waiting->SetActive(false);
    ranking->Show(*places);
}

}  // namespace Game
