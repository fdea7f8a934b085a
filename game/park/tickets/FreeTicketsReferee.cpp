#include "game/park/tickets/FreeTicketsReferee.h"

#include "game/server/Referee.h"
#include "game/server/ServerWrapper.h"
#include "protocol/Timestamps.h"
#include "protocol/incentive.pb.h"
#include "protocol/routes/IncentiveRoutes.h"

namespace Game {

namespace {

using Rivoze::Server::Routes::IncentiveRoutes;

class ByRules final : public FreeTicketsReferee {
public:
    Engine::Task<Engine::Result<Engine::DateTime>> FindNextAt(Engine::DateTime byRules) override {
        co_return byRules;
    }
    Engine::Task<Engine::Result<FreeTicketAward>> Collect(FreeTicketAward byRules) override {
        co_return byRules;
    }
};

class ByServer final : public FreeTicketsReferee {
public:
    Engine::Task<Engine::Result<Engine::DateTime>> FindNextAt(Engine::DateTime /*byRules*/) override {
        const auto asking = ServerWrapper::Ask(IncentiveRoutes::GetIncentivesInfo, {});
        const auto answer = co_await asking;
        if (!answer) co_return answer.error();
        if (!answer->has_hourly_bonus()) co_return Engine::MakeError("The server knows no free tickets");
        co_return Protocol::ToDateTime(answer->hourly_bonus().next_at());
    }
    Engine::Task<Engine::Result<FreeTicketAward>> Collect(FreeTicketAward /*byRules*/) override {
        const auto asking = ServerWrapper::Ask(IncentiveRoutes::CollectHourlyBonus, {});
        const auto answer = co_await asking;
        if (!answer) co_return answer.error();
        co_return FreeTicketAward{.tickets = static_cast<int>(answer->received_tickets()),
                                  .days = answer->streak(),
                                  .nextAt = Protocol::ToDateTime(answer->next_collect_at())};
    }
};

}  // namespace

FreeTicketsReferee& FreeTicketsReferee::Instance() {
    static ByRules byRules;
    static ByServer byServer;
    return Referee::Choose<FreeTicketsReferee>(byRules, byServer);
}

}  // namespace Game
