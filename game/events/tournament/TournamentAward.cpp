#include "game/events/tournament/TournamentAward.h"

#include "game/events/tournament/EndOfContentTournamentManager.h"

namespace Game {

void TournamentAward::WhenCreated() {
    const EndOfContentTournamentManager& tournament = EndOfContentTournamentManager::Instance();
    if (!tournament.IsOn() || tournament.NewPoints() <= 0) Object().SetActive(false);
}

void TournamentAward::FirstFrame() {
    amount->ShowAtOnce(0);
    After(0.4f, [this] { amount->Show(EndOfContentTournamentManager::Instance().NewPoints()); });
}

}  // namespace Game
