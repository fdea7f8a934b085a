/*
 * Hands out tickets that become ready again after a pause, and keeps the player's streak of days.
 * Collect pays on the spot, while TakeOver only books a bonus that the game has paid already. Both
 * write the same three fields of GamePlayer: the time of the last fetch, the time of the next one
 * and the streak. Describe reads these back, for its own route and for the answer at the start of
 * the game.
 */
#include <algorithm>
#include <chrono>

#include "backend/game/LiveEvent.h"
#include "protocol/Timestamps.h"
#include "protocol/incentive.pb.h"
#include "protocol/routes/IncentiveRoutes.h"

namespace Backend::Routes {
namespace {

using Rivoze::Server::Routes::IncentiveRoutes;

struct SocialLoginInfo {
    static auto Fields() {
        return Engine::Members<Engine::As("possible_rewards", &SocialLoginInfo::rewards)>();
    }
    void Check() const { Engine::DataReader::Expect(rewards.awards_size() > 0, "there is nothing to give"); }

    protos::PlayerAwards rewards;
};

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
    // Without the event the rewards stay unset, while the count and the time of the links are told
    // all the same.
    if (const auto* info = turn.rules.events.Find<SocialLoginInfo>("social-login")) {
        *link.mutable_possible_rewards() = info->rewards;
        // This works on the message's own copy, so the shared rules keep their plain rewards.
        GrowPrizes(turn, link);
    }
    return incentives;
}

void TellAtStart(Turn& turn, protos::StartupResponse& response) {
    *response.mutable_player_data()->mutable_incentives() = Describe(turn);
}

protos::CollectHourlyBonusResponse Collect(Turn& turn) {
    GamePlayer& player = turn.player;
    protos::CollectHourlyBonusResponse response;
    // The introduction asks for the first ones whatever the time is.
    const Rules::FreeTickets& rules = turn.rules.freeTickets;
    // Coming too early is no error: the block is skipped, the bonus fields stay at zero, and the
    // answer still tells streak, balance and next time.
    if (player.ticketsCollectedAt == never || rules.AreReady(player.ticketsNextAt, turn.now)) {
        // This needs the time of the previous fetch, so it must run before ticketsCollectedAt is
        // overwritten below. Parts then pays by the new streak.
        player.ticketStreak =
            Rules::FreeTickets::DaysInARow(player.ticketStreak, player.ticketsCollectedAt, turn.now);
        const Rules::FreeTicketParts tickets =
            rules.Parts(player.matchLevel, player.park, turn.rules.parks.TicketHarvest(player.Place()),
                        player.ticketStreak, TicketBonusesOf(turn));
        protos::PlayerAward fetched;
        fetched.set_type(protos::AWARD_TICKETS);
        fetched.set_quantity(tickets.Total());
        turn.Give(fetched);
        player.ticketsCollectedAt = turn.now;
        player.ticketsNextAt = turn.now + rules.Pause();
        turn.Note(Deed::TicketsFetched);
        response.set_base_bonus(tickets.fromOffice);
        response.set_park_bonus(tickets.fromSections);
        // Percentages are whole numbers here and fractions in the answer: 25 is told as 0.25.
        // Without the cast the integer division would drop that to 0.
        response.set_streak_percentage_bonus(static_cast<float>(tickets.percentage) / 100);
        response.set_streak_extra_tickets(tickets.fromDays);
        response.set_battle_pass_percentage_bonus(static_cast<float>(tickets.bonuses.pass) / 100);
        response.set_battle_pass_extra_tickets(tickets.fromPass);
        response.set_league_percentage_bonus(static_cast<float>(tickets.bonuses.league) / 100);
        response.set_league_extra_tickets(tickets.fromLeague);
        response.set_received_tickets(tickets.Total());
    }
    // A stored streak of 0 is told as 1 here, whereas Describe tells the stored number.
    response.set_streak(std::max(1, player.ticketStreak));
    response.set_new_tickets(player.tickets);
    *response.mutable_next_collect_at() = Protocol::ToTimestamp(player.ticketsNextAt);
    return response;
}

// Their tickets are in the totals that the game tells.
void TakeOver(Turn& turn, const protos::HourlyBonus& fetched) {
    GamePlayer& player = turn.player;
    // A time ahead of the server's is cut to now, so the next tickets are never more than one
    // pause away.
    const Engine::DateTime at = std::min(Protocol::ToDateTime(fetched.collected_at()), turn.now);
    // An equal or older time changes nothing, so the same fetch handed over twice counts once.
    if (at <= player.ticketsCollectedAt) return;
    // A row grows by one each day.
    const auto days = std::chrono::ceil<std::chrono::days>(at - player.ticketsCollectedAt);
    // Begun days count as whole ones. With a streak of 3 and 30 hours since the last fetch, days
    // is 2, so a told 9 becomes 5 and a told 0 becomes 1.
    player.ticketStreak =
        std::clamp(fetched.streak(), 1, player.ticketStreak + static_cast<int>(days.count()));
    player.ticketsCollectedAt = at;
    // The pause runs from the fetch itself, not from now, so the next tickets may be ready
    // already.
    player.ticketsNextAt = at + turn.rules.freeTickets.Pause();
}

}  // namespace

// Has tickets for whoever comes back every few hours. Who is too early gets none, and hears when to return.
Feature FreeTickets() {
    return {.routes = {{IncentiveRoutes::GetIncentivesInfo, Describe},
                       {IncentiveRoutes::CollectHourlyBonus, Collect},
                       {IncentiveRoutes::HandOverHourlyBonus, TakeOver}},
            .tellAtStart = TellAtStart};
}

}  // namespace Backend::Routes
