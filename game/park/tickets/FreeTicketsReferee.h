#pragma once

#include "engine/async/Task.h"
#include "engine/core/DateTime.h"
#include "engine/core/Result.h"

namespace protos {
class CollectHourlyBonusResponse;
}

namespace Game {

// What the player gets at the ticket office, and when there will be more.
struct FreeTicketAward {
    static FreeTicketAward From(const protos::CollectHourlyBonusResponse& answer);

    int tickets = 0;
    int days = 1;  // in a row
    Engine::DateTime nextAt;
};

// Decides on free tickets, by the rules on this device or by asking the game server.
class FreeTicketsReferee {
public:
    static FreeTicketsReferee& Instance();

    // When there will be some.
    virtual Engine::Task<Engine::Result<Engine::DateTime>> FindNextAt(Engine::DateTime byRules) = 0;
    // The player fetches them. A server reckons on its own; who came too early there gets none. By the time
    // this ends, `FreeTickets` has booked them, and does so even if nobody waits any more.
    virtual Engine::Task<Engine::Result<FreeTicketAward>> Collect(FreeTicketAward byRules) = 0;

protected:
    ~FreeTicketsReferee() = default;
};

}  // namespace Game
