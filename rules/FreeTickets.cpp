/*
 * Works out how many free tickets a player gets, when the next are ready and how long a row of
 * days is. DaysInARow gives the days that Parts turns into a percentage; AreReady and CountUntil
 * share the same pause between two fetches.
 */
#include "rules/FreeTickets.h"

#include <algorithm>

#include "rules/Tables.h"

namespace Rules {

void HQTicketInfo::Check() const {
    ExpectAtLeast(1, hoursBetween, "hoursBetween");
    ExpectAtLeast(1, defaultTicketAward, "defaultTicketAward");
    ExpectAscending(ticketTable, &TicketRecord::level, "ticketTable");
    ExpectAscending(bonusTicketsPerParks, &BonusTicketsPerPark::park, "bonusTicketsPerParks");
    ExpectAscending(bonusTicketsPercentagePerDay, &BonusTicketsPercentagePerDay::day,
                    "bonusTicketsPercentagePerDay");
    ExpectAtLeast(1, ticketTable, &TicketRecord::tickets, "ticketTable: tickets");
}

FreeTickets::FreeTickets() : FreeTickets(LoadTable<HQTicketInfo>("HQTicketInfo")) {}

int FreeTickets::GetOfficeTickets(int matchLevel) const {
    return ReachedValue(hqTicketInfo.ticketTable, &TicketRecord::level, matchLevel, &TicketRecord::tickets,
                        hqTicketInfo.defaultTicketAward);
}

int FreeTickets::GetBonusTicketsPerPark(int parkLevel) const {
    return ReachedValue(hqTicketInfo.bonusTicketsPerParks, &BonusTicketsPerPark::park, parkLevel,
                        &BonusTicketsPerPark::tickets, 0);
}

int FreeTickets::GetBonusTicketsPercentagePerDay(int dailyStreak) const {
    return ReachedValue(hqTicketInfo.bonusTicketsPercentagePerDay, &BonusTicketsPercentagePerDay::day,
                        dailyStreak, &BonusTicketsPercentagePerDay::percentage, 0);
}

FreeTicketParts FreeTickets::Parts(int matchLevel, int parkLevel, int harvest, int days,
                                   const TicketBonuses& bonuses) const {
    FreeTicketParts parts{.fromOffice = GetOfficeTickets(matchLevel),
                          .fromSections = GetBonusTicketsPerPark(parkLevel) + harvest,
                          .days = days,
                          .percentage = GetBonusTicketsPercentagePerDay(days),
                          .bonuses = bonuses};
    // Each percentage applies to the office's tickets alone, so bonuses don't compound, and each
    // drops its own fraction: 25 percent of 50 is 12.
    parts.fromDays = parts.fromOffice * parts.percentage / 100;
    parts.fromPass = parts.fromOffice * bonuses.pass / 100;
    parts.fromLeague = parts.fromOffice * bonuses.league / 100;
    return parts;
}

bool FreeTickets::AreReady(Engine::DateTime nextAt, Engine::DateTime now) const {
    const Engine::TimeSpan left = nextAt - now;
    // With a pause of 4 hours, a time 8 hours ahead is still waited for, but one 9 hours ahead
    // counts as ready.
    return left <= Engine::TimeSpan::zero() || left > 2 * Pause();
}

int FreeTickets::CountUntil(Engine::DateTime end, Engine::DateTime nextAt, Engine::DateTime now) const {
    int count = 0;
    // With a pause of 4 hours, tickets ready now and an end in 10 hours, this counts 0, 4 and 8:
    // three. Check keeps the pause at an hour or more, without which the loop wouldn't end.
    for (Engine::DateTime at = AreReady(nextAt, now) ? now : nextAt; at < end; at = at + Pause()) ++count;
    return count;
}

int FreeTickets::DaysInARow(int before, Engine::DateTime lastFetchedAt, Engine::DateTime now) {
    // From six in the morning to the end of the next day. Who comes every other evening is away for longer.
    constexpr std::chrono::hours longestPause{42};
    const auto dayOf = [](Engine::DateTime time) { return std::chrono::sys_days(time.Date()); };
    // Calendar days, not spans of 24 hours: from 23:00 to 01:00 is one day.
    const auto passed = dayOf(now) - dayOf(lastFetchedAt);
    // A clock that was ahead has counted the day already.
    if (passed <= std::chrono::days(0)) return std::max(1, before);
    // From Monday 20:00 to Wednesday 10:00 is 38 hours and goes on with the row; to Wednesday
    // 20:00 is 48 and starts again at 1.
    return passed == std::chrono::days(1) || now - lastFetchedAt < longestPause ? before + 1 : 1;
}

}  // namespace Rules
