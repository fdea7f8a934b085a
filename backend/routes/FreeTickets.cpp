#include "backend/game/Feature.h"
#include "protocol/Timestamps.h"
#include "protocol/incentive.pb.h"
#include "protocol/routes/IncentiveRoutes.h"

namespace Backend::Routes {
namespace {

using Rivoze::Server::Routes::IncentiveRoutes;

protos::Incentives Describe(Turn& turn) {
    const GamePlayer& player = turn.player;
    protos::Incentives incentives;
    auto& bonus = *incentives.mutable_hourly_bonus();
    *bonus.mutable_collected_at() = Protocol::ToTimestamp(player.ticketsCollectedAt);
    *bonus.mutable_next_at() = Protocol::ToTimestamp(player.ticketsNextAt);
    bonus.set_streak(player.ticketStreak);
    auto& link = *incentives.mutable_facebook_link();
    link.set_count(player.facebookLinks);
    *link.mutable_last_at() = Protocol::ToTimestamp(player.facebookLinkedAt);
    return incentives;
}

void TellAtStart(Turn& turn, protos::StartupResponse& response) {
    *response.mutable_player_data()->mutable_incentives() = Describe(turn);
}

// Days in a row on which the player has collected, this one included.
int StreakOf(const GamePlayer& player, Engine::DateTime now) {
    const auto day = [](Engine::DateTime time) {
        return std::chrono::floor<std::chrono::days>(time.sinceYearOne);
    };
    const auto missed = day(now) - day(player.ticketsCollectedAt);
    if (missed > std::chrono::days(1)) return 1;
    return std::max(1, player.ticketStreak + (missed == std::chrono::days(1) ? 1 : 0));
}

protos::CollectHourlyBonusResponse Collect(Turn& turn) {
    GamePlayer& player = turn.player;
    protos::CollectHourlyBonusResponse response;
    // The introduction asks for the first ones whatever the time is.
    if (player.ticketsCollectedAt == never || player.ticketsNextAt <= turn.now) {
        player.ticketStreak = StreakOf(player, turn.now);
        const Rules::FreeTickets& tickets = turn.rules.freeTickets;
        const int base = tickets.GetOfficeTickets(player.matchLevel);
        const int ofParks =
            tickets.GetBonusTicketsPerPark(player.park) + turn.rules.parks.TicketHarvest(player.Place());
        const int percentage = tickets.GetBonusTicketsPercentagePerDay(player.ticketStreak);
        const int extra = base * percentage / 100;
        Change(player.tickets, base + ofParks + extra);
        player.ticketsCollectedAt = turn.now;
        player.ticketsNextAt = turn.now + tickets.Pause();
        response.set_base_bonus(base);
        response.set_park_bonus(ofParks);
        response.set_streak_percentage_bonus(static_cast<float>(percentage) / 100);
        response.set_streak_extra_tickets(extra);
        response.set_received_tickets(base + ofParks + extra);
    }
    response.set_streak(std::max(1, player.ticketStreak));
    response.set_new_tickets(player.tickets);
    *response.mutable_next_collect_at() = Protocol::ToTimestamp(player.ticketsNextAt);
    return response;
}

}  // namespace

// Has tickets for whoever comes back every few hours. Who is too early gets none, and hears when to return.
Feature FreeTickets() {
    return {.routes = {{IncentiveRoutes::GetIncentivesInfo, Describe},
                       {IncentiveRoutes::CollectHourlyBonus, Collect}},
            .tellAtStart = TellAtStart};
}

}  // namespace Backend::Routes
