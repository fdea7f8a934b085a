/*
 * Checks the gift calendars and finds them by number. GetRandomEvent draws a number, GetEvent
 * turns it into a calendar, and MilestoneAt tells which chest a count of collected days brings
 * there.
 */
#include "rules/RewardsCalendar.h"

#include <algorithm>

#include "protocol/reward.pb.h"
#include "rules/Goods.h"
#include "rules/Tables.h"

namespace Rules {

void CalendarGifts::Check() const {
    constexpr std::size_t doors = 7;
    DataReader::Expect(days.size() == doors, "days: there must be seven");
    for (const DayInfo& day : days) {
        DataReader::Expect(!day.rewards.empty(), "days: each must bring something");
        ExpectAtLeast(1, day.rewards, &RewardInfo::amount, "rewards: amount");
        // Types are plain strings in the table, so a misspelt one is caught here and not when the
        // gift is due.
        for (const RewardInfo& reward : day.rewards)
            DataReader::Expect(GetRewardType(reward.type) != protos::AWARD_UNKNOWN,
                               "rewards: each must be a kind of goods");
    }
    DataReader::Expect(!progression.empty(), "progression: there must be a chest");
    // Rising steps also mean that no two chests share a day, so MilestoneAt has one answer.
    ExpectAscending(progression, &MilestoneInfo::step, "progression");
    ExpectAtLeast(1, progression, &MilestoneInfo::step, "progression: step");
    for (const MilestoneInfo& milestone : progression)
        DataReader::Expect(GetChestType(milestone.chest) != protos::CHEST_UNKNOWN,
                           "progression: each must be a chest");
}

const MilestoneInfo* CalendarGifts::MilestoneAt(int collected) const {
    // The count must match exactly: with chests at 3 and 7, a count of 4 brings none.
    const auto milestone = std::ranges::find(progression, collected, &MilestoneInfo::step);
    return milestone == progression.end() ? nullptr : &*milestone;
}

void RewardsCalendarInfo::Check() const {
    DataReader::Within("initialEvent", [this] { initialEvent.Check(); });
    // Without events, GetRandomEvent would draw from an empty range.
    DataReader::Expect(!events.empty(), "events: there must be one");
    DataReader::Within("events", [this] { std::ranges::for_each(events, &CalendarGifts::Check); });
}

int RewardsCalendarInfo::GetRandomEvent(int level, Engine::Random& random) const {
    // The upper end is excluded: four events give 1 to 4. Below the unlock level nothing is drawn.
    return level < eventsUnlockAtLevel ? 0 : random.Int(1, static_cast<int>(events.size()) + 1);
}

const CalendarGifts* RewardsCalendarInfo::GetEvent(int number) const {
    if (number == 0) return &initialEvent;
    const bool isKnown = number > 0 && number <= static_cast<int>(events.size());
    // Number 1 is events[0], since 0 belongs to the initial event.
    return isKnown ? &events[static_cast<std::size_t>(number) - 1] : nullptr;
}

}  // namespace Rules
