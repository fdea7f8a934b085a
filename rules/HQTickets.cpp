/*
 * Looks up ticket awards in the table "HQTicketInfo" by match level, park and daily streak. The
 * default constructor loads the table and hands it to the other one, after which nothing here
 * changes it. Each getter names a fallback for a key that no row covers.
 */
#include "rules/HQTickets.h"

#include "rules/Tables.h"

namespace Rules {

void HQTicketInfo::Check() const {
    ExpectAtLeast(1, hoursBetween, "hoursBetween");
    ExpectAtLeast(1, defaultTicketAward, "defaultTicketAward");
    // The getters look rows up by these keys, so each table must be sorted by its own.
    ExpectAscending(ticketTable, &TicketRecord::level, "ticketTable");
    ExpectAscending(bonusTicketsPerParks, &BonusTicketsPerPark::park, "bonusTicketsPerParks");
    ExpectAscending(bonusTicketsPercentagePerDay, &BonusTicketsPercentagePerDay::day,
                    "bonusTicketsPercentagePerDay");
    ExpectAtLeast(1, ticketTable, &TicketRecord::tickets, "ticketTable: tickets");
}

HQTickets::HQTickets() : HQTickets(LoadTable<HQTicketInfo>("HQTicketInfo")) {}

int HQTickets::GetHqTicketAward(int matchLevel) const {
    // Before the first row is reached, the default award counts, which Check keeps at 1 or more.
    return ReachedValue(hqTicketInfo.ticketTable, &TicketRecord::level, matchLevel, &TicketRecord::tickets,
                        hqTicketInfo.defaultTicketAward);
}

int HQTickets::GetBonusTicketsPerPark(int parkLevel) const {
    return ReachedValue(hqTicketInfo.bonusTicketsPerParks, &BonusTicketsPerPark::park, parkLevel,
                        &BonusTicketsPerPark::tickets, 0);
}

int HQTickets::GetBonusTicketsPercentagePerDay(int dailyStreak) const {
    return ReachedValue(hqTicketInfo.bonusTicketsPercentagePerDay, &BonusTicketsPercentagePerDay::day,
                        dailyStreak, &BonusTicketsPercentagePerDay::percentage, 0);
}

// The bonus for the daily streak is left out, as it is a percentage and not a number of tickets.
// With 10 for the level, 2 for the park and a harvest of 3, this gives 15.
int HQTickets::GetTotalAward(int matchLevel, int parkLevel, int harvest) const {
    return GetHqTicketAward(matchLevel) + GetBonusTicketsPerPark(parkLevel) + harvest;
}

}  // namespace Rules
