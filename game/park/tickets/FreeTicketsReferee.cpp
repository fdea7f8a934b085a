#include "game/park/tickets/FreeTicketsReferee.h"

#include <algorithm>
#include <limits>

#include "game/park/tickets/FreeTickets.h"
#include "game/server/ClaimDesk.h"
#include "game/server/GameInitializer.h"
#include "game/server/PrizeDesk.h"
#include "game/server/Referee.h"
#include "game/server/ServerWrapper.h"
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
        FreeTickets::Instance().Note(byRules);
        PrizeDesk::HandOut(protos::AWARD_TICKETS, byRules.tickets, GainName::New(), Counts::OnceShown);
        co_return byRules;
    }
};

class ByServer final : public FreeTicketsReferee {
public:
    Engine::Task<Engine::Result<Engine::DateTime>> FindNextAt(Engine::DateTime /*byRules*/) override {
        const auto answer = co_await ServerWrapper::Ask(IncentiveRoutes::GetIncentivesInfo, {});
        if (!answer) co_return answer.error();
        if (!answer->has_hourly_bonus()) co_return Engine::MakeError("The server knows no free tickets");
        co_return GameInitializer::Instance().ByOwnClock(answer->hourly_bonus().next_at());
    }
    Engine::Task<Engine::Result<FreeTicketAward>> Collect(FreeTicketAward /*byRules*/) override {
        const auto answer = co_await ClaimDesk::Claim(IncentiveRoutes::CollectHourlyBonus, {});
        if (!answer) co_return answer.error();
        co_return FreeTicketAward::From(*answer);
    }
};

}  // namespace

FreeTicketAward FreeTicketAward::From(const protos::CollectHourlyBonusResponse& answer) {
    return {.tickets = static_cast<int>(
                std::clamp<std::int64_t>(answer.received_tickets(), 0, std::numeric_limits<int>::max())),
            .days = std::max(1, answer.streak()),
            .nextAt = GameInitializer::Instance().ByOwnClock(answer.next_collect_at())};
}

FreeTicketsReferee& FreeTicketsReferee::Instance() {
    static ByRules byRules;
    static ByServer byServer;
    return Referee::Choose<FreeTicketsReferee>(byRules, byServer);
}

}  // namespace Game
