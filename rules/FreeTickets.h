#pragma once

#include <vector>

#include "engine/core/DateTime.h"
#include "engine/data/Members.h"

namespace Rules {

struct TicketRecord {
    static auto Fields() { return Engine::Members<&TicketRecord::level, &TicketRecord::tickets>(); }
    int level = 0, tickets = 0;
};

struct BonusTicketsPerPark {
    static auto Fields() {
        return Engine::Members<&BonusTicketsPerPark::park, &BonusTicketsPerPark::tickets>();
    }
    int park = 0, tickets = 0;
};

struct BonusTicketsPercentagePerDay {
    static auto Fields() {
        using Self = BonusTicketsPercentagePerDay;
        return Engine::Members<&Self::day, &Self::percentage>();
    }
    int day = 0, percentage = 0;
};

struct HQTicketInfo {
    static auto Fields() {
        using Self = HQTicketInfo;
        return Engine::Members<&Self::hoursBetween, &Self::defaultTicketAward, &Self::ticketTable,
                               &Self::bonusTicketsPerParks, &Self::bonusTicketsPercentagePerDay>();
    }
    void Check() const;

    int hoursBetween = 0;
    int defaultTicketAward = 0;
    std::vector<TicketRecord> ticketTable;
    std::vector<BonusTicketsPerPark> bonusTicketsPerParks;
    std::vector<BonusTicketsPercentagePerDay> bonusTicketsPercentagePerDay;
};

// The tickets that a player finds at the headquarters every few hours. They grow with the level, the park and
// the days in a row.
class FreeTickets {
public:
    FreeTickets();
    explicit FreeTickets(HQTicketInfo info) : hqTicketInfo(std::move(info)) {}

    int GetOfficeTickets(int matchLevel) const;
    int GetBonusTicketsPerPark(int parkLevel) const;
    int GetBonusTicketsPercentagePerDay(int dailyStreak) const;
    // All that the player finds: the sections that they have finished building add theirs.
    int GetTotalAward(int matchLevel, int parkLevel, int harvest) const;
    Engine::TimeSpan Pause() const { return std::chrono::hours(hqTicketInfo.hoursBetween); }

private:
    HQTicketInfo hqTicketInfo;
};

}  // namespace Rules
