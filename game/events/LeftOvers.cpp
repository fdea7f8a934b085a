#include "game/events/LeftOvers.h"

#include "game/events/WaitingPrizes.h"
#include "game/park/gains/RewardsPopup.h"

namespace Game {

bool LeftOvers::IsDue() const { return WaitingPrizes::Instance().Has(event); }

Engine::Routine LeftOvers::Show() {
    // They are the player's before anything is shown.
    const auto prizes = WaitingPrizes::Instance().Collect(event);
    if (!prizes) co_return;
    if (!dialog.empty()) {
        Engine::Routine telling = ShowDialog(dialog);
        co_await telling;
    }
    const Engine::Handle<Popup> laidOut(RewardsPopup::ShowRewards(prizes->contents, picture));
    Engine::Routine collecting = Popup::UntilClosed(laidOut);
    co_await collecting;
}

}  // namespace Game
