#include "game/events/tournament/TournamentAward.h"

#include "game/events/tournament/Tournament.h"

namespace Game {

void TournamentAward::WhenCreated() {
    const Tournament& tournament = Tournament::Instance();
    if (!tournament.IsOn() || tournament.NewPoints() <= 0) Object().SetActive(false);
}

void TournamentAward::FirstFrame() {
    amount->ShowAtOnce(0);
    After(0.4f, [this] { amount->Show(Tournament::Instance().NewPoints()); });
}

}  // namespace Game
