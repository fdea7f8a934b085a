#pragma once

#include "game/events/EventButton.h"
#include "game/events/tournament/EndOfContentTournamentManager.h"

namespace Game {

// Stands in the place of the tournament's button when what comes next needs a newer game.
class TournamentUpdateButton : public PassingButton {
protected:
    bool HasReason() const override { return EndOfContentTournamentManager::Instance().NeedsAppUpdate(); }
};

}  // namespace Game
