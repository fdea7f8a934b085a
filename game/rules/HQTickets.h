#pragma once

#include <vector>

#include "engine/data/Members.h"

namespace Game {

struct PlayerData;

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
        return Engine::Members<&Self::defaultTicketAward, &Self::ticketTable, &Self::bonusTicketsPerParks,
                               &Self::bonusTicketsPercentagePerDay>();
    }
    void Check() const;

    int defaultTicketAward = 0;
    std::vector<TicketRecord> ticketTable;
    std::vector<BonusTicketsPerPark> bonusTicketsPerParks;
    std::vector<BonusTicketsPercentagePerDay> bonusTicketsPercentagePerDay;
};

// The tickets that a player finds at the headquarters every few hours. They grow with the level, the park and
// the days in a row.
class HQTickets {
public:
    HQTickets();
    explicit HQTickets(HQTicketInfo info) : hqTicketInfo(std::move(info)) {}

    int GetHqTicketAward(int matchLevel) const;
    int GetBonusTicketsPerPark(int parkLevel) const;
    int GetBonusTicketsPercentagePerDay(int dailyStreak) const;
    // All that the player finds: completed sections add theirs.
    int GetTotalAward(const PlayerData& player) const;

private:
    HQTicketInfo hqTicketInfo;
};

}  // namespace Game
