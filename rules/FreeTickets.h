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

// By how much the player's season pass and league raise what the office gives, in percent.
struct TicketBonuses {
    int pass = 0, league = 0;
};

// What makes up free tickets.
struct FreeTicketParts {
    int fromOffice = 0;    // grows with the level
    int fromSections = 0;  // those that the player has finished building, and whole parks
    int fromDays = 0;      // for coming on several days in a row
    int days = 1, percentage = 0;
    int fromPass = 0, fromLeague = 0;
    TicketBonuses bonuses = {};

    int Total() const { return fromOffice + fromSections + fromDays + fromPass + fromLeague; }
};

// The tickets that a player finds at the headquarters every few hours. They grow with the level, the park and
// the days in a row.
class FreeTickets {
public:
    FreeTickets();
    explicit FreeTickets(HQTicketInfo info) : hqTicketInfo(std::move(info)) {}

    // Harvest is what the sections bring that the player has finished building.
    FreeTicketParts Parts(int matchLevel, int parkLevel, int harvest, int days,
                          const TicketBonuses& bonuses = {}) const;

    Engine::TimeSpan Pause() const { return std::chrono::hours(hqTicketInfo.hoursBetween); }
    // Nobody waits for the years by which a clock was once ahead.
    bool AreReady(Engine::DateTime nextAt, Engine::DateTime now) const;
    // How often somebody can still fetch some before `end`.
    int CountUntil(Engine::DateTime end, Engine::DateTime nextAt, Engine::DateTime now) const;
    // On which the player has fetched some, this one included. Days begin at midnight in UTC. Where that
    // falls into the evening, one may pass between two on which the player comes, and ends no row.
    static int DaysInARow(int before, Engine::DateTime lastFetchedAt, Engine::DateTime now);

private:
    int GetOfficeTickets(int matchLevel) const;
    int GetBonusTicketsPerPark(int parkLevel) const;
    int GetBonusTicketsPercentagePerDay(int dailyStreak) const;

    HQTicketInfo hqTicketInfo;
};

}  // namespace Rules
