#include "game/events/tournament/TournamentSteps.h"

#include "game/events/tournament/Tournament.h"
#include "game/park/gains/RewardsPopup.h"

namespace Game {

bool TournamentBegins::IsDue() const { return Tournament::Instance().IsNew(); }

Engine::Routine TournamentBegins::Show() {
    Tournament::Instance().Begin();
    Engine::Routine dialog = ShowDialog("events/tournament/Begins");
    co_await dialog;
}

bool TournamentResults::IsDue() const { return Tournament::Instance().TournamentRewardAvailable(); }

Engine::Routine TournamentResults::Show() {
    Engine::Routine reading = ShowDialog("events/tournament/Ranking");
    co_await reading;
    // Another device may have collected them meanwhile.
    if (!IsDue()) co_return;
    const Engine::Handle<Popup> rewards(RewardsPopup::ShowRewards(Tournament::Instance().GivePlayerPrizes()));
    Engine::Routine collecting = Popup::UntilClosed(rewards);
    co_await collecting;
}

}  // namespace Game
