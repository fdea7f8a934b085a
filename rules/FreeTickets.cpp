#include "rules/FreeTickets.h"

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

int FreeTickets::GetTotalAward(int matchLevel, int parkLevel, int harvest) const {
    return GetOfficeTickets(matchLevel) + GetBonusTicketsPerPark(parkLevel) + harvest;
}

}  // namespace Rules
