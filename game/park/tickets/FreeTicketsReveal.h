#pragma once

#include "engine/ui/UiRect.h"
#include "engine/ui/motion/RollingNumber.h"
#include "game/park/tickets/FreeTickets.h"
#include "game/park/tickets/TicketSource.h"
#include "game/scenes/Popup.h"

namespace Game {

// The free tickets that the player has just fetched are counted up, part by part. Then they fly to their
// meter. A touch goes on to the next part.
class FreeTicketsReveal : public Popup {
public:
    static auto Fields() {
        using Self = FreeTicketsReveal;
        return Popup::Fields() + Engine::Members<&Self::panel, &Self::office, &Self::sections, &Self::days,
                                                 &Self::pass, &Self::league, &Self::prizeNumberText>();
    }

    static void Reveal(const FreeTicketParts& tickets);

private:
    Engine::Routine CountUp(FreeTicketParts tickets);
    Engine::Routine Pause(float seconds);

    Engine::Handle<Engine::UiRect> panel;
    // A row for each part.
    Engine::Handle<TicketSource> office, sections, days, pass, league;
    Engine::Handle<Engine::RollingNumber> prizeNumberText;
};

}  // namespace Game
