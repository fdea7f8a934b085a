#include "game/events/LeftOvers.h"

#include <algorithm>

#include "game/events/WaitingPrizes.h"
#include "game/park/gains/RewardsPopup.h"

namespace Game {

bool LeftOvers::IsDue() const {
    return std::ranges::any_of(dialogs,
                               [](const auto& event) { return WaitingPrizes::Instance().Has(event.first); });
}

Engine::Routine LeftOvers::Show() {
    protos::PlayerAwards all;
    std::string dialog;
    for (const auto& [event, itsDialog] : dialogs) {
        // They are the player's before anything is shown.
        while (const auto prize = WaitingPrizes::Instance().Collect(event)) {
            all.mutable_awards()->MergeFrom(prize->awards.awards());
            if (dialog.empty()) dialog = itsDialog;
        }
    }
    const Engine::Handle<Popup> laidOut(RewardsPopup::ShowRewards(ContentsOf(all), {}, dialog));
    co_await Popup::UntilClosed(laidOut);
}

}  // namespace Game
