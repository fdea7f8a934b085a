#include "game/park/tickets/FreeTickets.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/core/DateText.h"
#include "game/park/tickets/FreeTicketsReferee.h"
#include "game/server/ClaimDesk.h"
#include "game/server/GameInitializer.h"
#include "game/server/Prizes.h"
#include "game/server/ServerWrapper.h"
#include "game/state/AnalyticsHandler.h"
#include "game/state/GlobalManager.h"
#include "protocol/Timestamps.h"
#include "protocol/incentive.pb.h"
#include "protocol/routes/IncentiveRoutes.h"
#include "protocol/startup.pb.h"

namespace Game {

using Rivoze::Server::Routes::IncentiveRoutes;
using Rivoze::Source::AnalyticsHandler;

void FreeTickets::Listen() {
    GameInitializer::Instance().started.Subscribe([](const protos::StartupResponse& told) {
        Instance().Take(told.player_data().incentives().hourly_bonus());
    });
    ClaimDesk::HandOutAnswers(
        IncentiveRoutes::CollectHourlyBonus, [](const auto& answer) -> ClaimDesk::Prizes {
            const FreeTicketAward award = FreeTicketAward::From(answer);
            Instance().Note(award);
            return {
                {.awards = PrizeOf({{protos::AWARD_TICKETS, award.tickets}}), .counts = Counts::OnceShown}};
        });
}

FreeTicketParts FreeTickets::Parts(int days) const {
    const GlobalManager& game = GlobalManager::Instance();
    const PlayerData& player = game.playerData;
    int harvest = 0;
    for (const CompletedSectionInfo& section : player.completedSections.Get())
        harvest += section.ticketHarvest;
    TicketBonuses bonuses;
    raise(bonuses);
    return game.rules.freeTickets.Parts(player.matchLevel.Get(), player.parkLevel.Get(), harvest, days,
                                        bonuses);
}

int FreeTickets::Days() const {
    return Rules::FreeTickets::DaysInARow(dailyStreak.Get(), collectedAt.Get(),
                                          Engine::Clock::Current().UtcNow());
}

bool FreeTickets::AreReady() const {
    return GlobalManager::Instance().rules.freeTickets.AreReady(readyAt.Get(),
                                                                Engine::Clock::Current().UtcNow());
}

void FreeTickets::Take(const protos::HourlyBonus& told) {
    const GameInitializer& start = GameInitializer::Instance();
    collectedAt.Set(start.ByOwnClock(told.collected_at()));
    dailyStreak.Set(std::max(1, told.streak()));
    readyAt.Set(start.ByOwnClock(told.next_at()));
}

void FreeTickets::HandOver() const {
    protos::HourlyBonus fetched;
    *fetched.mutable_collected_at() =
        Protocol::ToTimestamp(GameInitializer::Instance().ByServersClock(collectedAt.Get()));
    fetched.set_streak(dailyStreak.Get());
    ServerWrapper::Tell(IncentiveRoutes::HandOverHourlyBonus, fetched, ServerWrapper::Refusal::IsExpected);
}

Engine::Task<> FreeTickets::Refresh() {
    const Engine::Handle<FreeTickets> self(*this);
    const auto nextAt = co_await FreeTicketsReferee::Instance().FindNextAt(readyAt.Get());
    // Tickets that are fetched meanwhile bring a newer answer.
    if (self && nextAt && !fetchings.AnyOut()) readyAt.Set(*nextAt);
}

Engine::Task<Engine::Result<FreeTicketParts>> FreeTickets::Collect() {
    if (fetchings.AnyOut() || !AreReady()) co_return Engine::MakeError("There are no free tickets yet");
    const Engine::Token underWay = fetchings.Take();
    const Engine::Handle<FreeTickets> self(*this);
    GlobalManager& game = GlobalManager::Instance();
    const Engine::DateTime now = Engine::Clock::Current().UtcNow();
    FreeTicketParts parts = Parts();
    const auto award = co_await FreeTicketsReferee::Instance().Collect(
        {.tickets = parts.Total(), .days = parts.days, .nextAt = now + game.rules.freeTickets.Pause()});
    if (!self) co_return Engine::MakeError("The game has begun anew");
    if (!award) co_return award.error();
    if (award->tickets == 0) {
        // Whoever turns the clock of their device hears the right time when the server tells all anew.
        if (AreReady()) ServerWrapper::Instance().StartOver();
        co_return Engine::MakeError("The server has no free tickets yet");
    }
    // Where the server reckons otherwise, only the whole is known.
    if (award->tickets != parts.Total()) parts = {.fromOffice = award->tickets, .days = award->days};
    co_return parts;
}

void FreeTickets::Note(const FreeTicketAward& award) {
    readyAt.Set(award.nextAt);
    if (award.tickets == 0) return;
    GlobalManager& game = GlobalManager::Instance();
    const Engine::DateTime now = Engine::Clock::Current().UtcNow();
    dailyStreak.Set(award.days);
    collectedAt.Set(now);
    // The next ones take as long on both sides, even if this device's clock has been turned since they met.
    readyAt.Set(now + game.rules.freeTickets.Pause());

    auto& analytics = AnalyticsHandler::Instance();
    analytics.SendPlayerEvent("FreeTicketsCollected",
                              {{"tickets", std::to_string(award.tickets)},
                               {"dailyStreak", std::to_string(dailyStreak.Get())},
                               // Unlike elsewhere, the time until the next.
                               {"elapsed_time", Engine::FormatTimeSpan(readyAt.Get() - now)}});
    analytics.SendInventoryAnalytic("FreeTicketsCollected");
}

}  // namespace Game
