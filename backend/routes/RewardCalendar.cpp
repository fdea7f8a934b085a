#include "backend/game/Feature.h"
#include "protocol/Timestamps.h"
#include "protocol/reward_calendar.pb.h"
#include "protocol/routes/RewardCalendarRoutes.h"
#include "rules/FreeTickets.h"

namespace Backend::Routes {
namespace {

using Rivoze::Server::Routes::RewardCalendarRoutes;

constexpr std::chrono::days length{30};

struct Calendar {
    static constexpr auto table = "rewardCalendars";
    static auto Fields() {
        using Own = Calendar;
        return Engine::Members<&Own::startsAt, &Own::endsAt, &Own::collectedAt, &Own::streak, &Own::days>();
    }

    Engine::DateTime startsAt = never, endsAt = never, collectedAt = never;
    int streak = 0, days = 0;
};

// At midnight, so that nobody has to come later each day.
Engine::DateTime NextCollectionOf(const Calendar& calendar) {
    if (calendar.collectedAt == never) return calendar.startsAt;
    return calendar.collectedAt - calendar.collectedAt.TimeOfDay() + std::chrono::days(1);
}

// A new one begins when the player looks at it after the last one's end.
protos::RewardCalendar Get(Turn& turn) {
    auto& calendar = turn.Own<Calendar>();
    if (calendar.endsAt <= turn.now) calendar = {.startsAt = turn.now, .endsAt = turn.now + length};
    protos::RewardCalendar described;
    described.set_id(1);
    *described.mutable_start_at_utc() = Protocol::ToTimestamp(calendar.startsAt);
    *described.mutable_end_at_utc() = Protocol::ToTimestamp(calendar.endsAt);
    *described.mutable_next_collect_at_utc() = Protocol::ToTimestamp(NextCollectionOf(calendar));
    described.set_current_streak(calendar.streak);
    described.set_days_collected_amount(calendar.days);
    return described;
}

// Whoever is too early hears when to return.
protos::RewardCalendar Claim(Turn& turn) {
    Get(turn);
    auto& calendar = turn.Own<Calendar>();
    if (NextCollectionOf(calendar) <= turn.now) {
        calendar.streak = Rules::FreeTickets::DaysInARow(calendar.streak, calendar.collectedAt, turn.now);
        calendar.collectedAt = turn.now;
        ++calendar.days;
    }
    return Get(turn);
}

void TellAtStart(Turn& turn, protos::StartupResponse& response) {
    *response.mutable_reward_calendar() = Get(turn);
}

void Set(Turn& turn, const protos::RewardCalendarSetRequest& wanted) {
    turn.Own<Calendar>() = {.startsAt = Protocol::ToDateTime(wanted.start_at_utc()),
                            .endsAt = Protocol::ToDateTime(wanted.end_at_utc()),
                            .collectedAt = Protocol::ToDateTime(wanted.last_collected_at()),
                            .streak = std::max(0, wanted.current_streak()),
                            .days = std::max(0, wanted.days_collected_amount())};
}

}  // namespace

// Counts the days on which a player has come back. The game has a calendar of its own, and pays by that.
Feature RewardCalendar() {
    return {.routes = {{RewardCalendarRoutes::Get, Get}, {RewardCalendarRoutes::ClaimRewards, Claim}},
            .tellAtStart = TellAtStart,
            .forDevelopers = {{RewardCalendarRoutes::Set, Set}},
            .remembers = {Memory::Of<Calendar>}};
}

}  // namespace Backend::Routes
