#include "game/events/tournament/TournamentSteps.h"

#include "game/events/tournament/Tournament.h"
#include "game/park/gains/RewardsPopup.h"

namespace Game {

bool TournamentBegins::IsDue() const { return Tournament::Instance().IsNew(); }

Engine::Routine TournamentBegins::Show() {
    co_await ShowDialog("events/tournament/Begins");
    Tournament::Instance().Begin();
}

bool TournamentResults::IsDue() const { return Tournament::Instance().TournamentRewardAvailable(); }

Engine::Routine TournamentResults::Show() {
    co_await ShowDialog("events/tournament/Ranking");
    // Another device may have collected them meanwhile.
    if (!IsDue()) co_return;
    const Engine::Handle<Popup> rewards(RewardsPopup::ShowRewards(Tournament::Instance().GivePlayerPrizes()));
    co_await Popup::UntilClosed(rewards);
}

}  // namespace Game
