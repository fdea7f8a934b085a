#pragma once

#include "engine/async/Task.h"
#include "engine/core/Tokens.h"
#include "game/state/PlayerSingleton.h"
#include "game/state/Stored.h"
#include "rules/FreeTickets.h"

namespace protos {
class HourlyBonus;
}

namespace Game {

struct FreeTicketAward;

using Rules::FreeTicketParts;
using Rules::TicketBonuses;

// The tickets that wait at the ticket office every few hours.
class FreeTickets : public PlayerSingleton<FreeTickets> {
public:
    // From now on they take their part of what the server says.
    static void Listen();

    // What they come to now, as this device reckons.
    FreeTicketParts Parts() const { return Parts(Days()); }
    // For coming on so many days in a row.
    FreeTicketParts Parts(int days) const;
    // Whoever comes on several days in a row gets more from the office.
    int Days() const;

    bool AreReady() const;
    Stored<Engine::DateTime> readyAt{"freeTicketsReadyAt"};
    // Fetches them; none before their time. They wait to be shown.
    Engine::Task<Engine::Result<FreeTicketParts>> Collect();
    // The player has fetched them.
    void Note(const FreeTicketAward& award);
    // Another device may have fetched them since: asks when there will be some.
    Engine::Task<> Refresh();
    // What the server knows of earlier ones.
    void Take(const protos::HourlyBonus& told);
    // What it doesn't know, as there was none.
    void HandOver() const;

    // Features that raise them fill in by how much.
    Engine::Event<TicketBonuses&> raise;

    void ForgetPlayer() {}

private:
    Engine::Tokens fetchings;  // one at a time
    Stored<Engine::DateTime> collectedAt{"freeTicketsCollectedAt"};
    Stored<int> dailyStreak{"dailyStreakCount", 1};
};

}  // namespace Game
