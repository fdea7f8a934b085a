#pragma once

#include <string>
#include <vector>

#include "engine/core/Random.h"
#include "engine/data/Members.h"

namespace Rules {

struct RewardInfo {
    static auto Fields() { return Engine::Members<&RewardInfo::type, &RewardInfo::amount>(); }
    std::string type;  // by its name; see Goods.h
    int amount = 0;
};

struct DayInfo {
    static auto Fields() { return Engine::Members<&DayInfo::rewards>(); }
    std::vector<RewardInfo> rewards;
};

// A chest for so many days on which a gift was collected, in a row or not.
struct MilestoneInfo {
    static auto Fields() { return Engine::Members<&MilestoneInfo::chest, &MilestoneInfo::step>(); }
    std::string chest;  // by its name; see Goods.h
    int step = 0;
};

struct CalendarGifts {
    static auto Fields() { return Engine::Members<&CalendarGifts::progression, &CalendarGifts::days>(); }
    void Check() const;
    // The chest that comes with the day on which so many have been collected. None on most.
    const MilestoneInfo* MilestoneAt(int collected) const;

    std::vector<MilestoneInfo> progression;
    std::vector<DayInfo> days;
};

// What calendars hold. Players keep the number of theirs, so that new ones go last.
struct RewardsCalendarInfo {
    static auto Fields() {
        using Self = RewardsCalendarInfo;
        return Engine::Members<&Self::eventsUnlockAtLevel, &Self::initialEvent, &Self::events>();
    }
    void Check() const;

    // The number of a new one: 0, the first, for beginners, and any of the others later on.
    int GetRandomEvent(int level, Engine::Random& random) const;
    // None if there is no such number.
    const CalendarGifts* GetEvent(int number) const;

    int eventsUnlockAtLevel = 0;
    CalendarGifts initialEvent;
    std::vector<CalendarGifts> events;
};

}  // namespace Rules
