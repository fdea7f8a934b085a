#include "game/park/tickets/TicketReferee.h"

#include "game/server/Referee.h"
#include "game/server/ServerWrapper.h"
#include "protocol/Timestamps.h"
#include "protocol/incentive.pb.h"
#include "protocol/routes/IncentiveRoutes.h"

namespace Game {

namespace {

class ByRules final : public TicketReferee {
public:
    Engine::Task<Engine::Result<FreeTicketAward>> Collect(FreeTicketAward byRules) override {
        co_return byRules;
    }
};

class ByServer final : public TicketReferee {
public:
    Engine::Task<Engine::Result<FreeTicketAward>> Collect(FreeTicketAward /*byRules*/) override {
        using Rivoze::Server::Routes::IncentiveRoutes;
        const auto asking = ServerWrapper::Ask(IncentiveRoutes::CollectHourlyBonus, {});
        const auto answer = co_await asking;
        if (!answer) co_return answer.error();
        co_return FreeTicketAward{.tickets = static_cast<int>(answer->received_tickets()),
                                  .days = answer->streak(),
                                  .nextAt = Protocol::ToDateTime(answer->next_collect_at())};
    }
};

}  // namespace

TicketReferee& TicketReferee::Instance() {
    static ByRules byRules;
    static ByServer byServer;
    return Referee::Choose<TicketReferee>(byRules, byServer);
}

}  // namespace Game
