#pragma once

#include "game/events/EventButton.h"
#include "game/events/tournament/Tournament.h"

namespace Game {

// Stands in the place of the tournament's button when what comes next needs a newer game.
class TournamentUpdateButton : public PassingButton {
protected:
    bool HasReason() const override { return Tournament::Instance().NeedsAppUpdate(); }
};

}  // namespace Game
