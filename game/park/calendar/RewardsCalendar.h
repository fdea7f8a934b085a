#pragma once

#include <optional>
#include <vector>

#include "game/state/PlayerSingleton.h"
#include "game/state/RewardsManager.h"
#include "game/state/Stored.h"
#include "rules/RewardsCalendar.h"

namespace protos {
class ChestData;
}

namespace Game {

// A gift for each day on which the player comes home. Days in a row lead from door to door, up to the
// seventh; all days together, to the chests. After a month another calendar begins.
class RewardsCalendar : public PlayerSingleton<RewardsCalendar> {
public:
    RewardsCalendar();

    // The calendar as it lies before the player on a day. It is turned over only when the gift is collected:
    // until then a clock that is wrong can't end it.
    struct Page {
        int date = 0;  // in days since 1970, where the player is
        int event = 0;
        const Rules::CalendarGifts* info = nullptr;
        int startedAtLevel = 0;
        Engine::DateTime endsAt;
        int collected = 0;  // before
        int door = 0;       // today's; the first has the number 0

        const Rules::MilestoneInfo* Milestone() const { return info->MilestoneAt(collected + 1); }
    };

    // Whether a gift waits.
    bool IsDue() const;
    Page Today() const;
    // With what the star trail adds.
    static std::vector<Gain> GiftsOf(const Rules::DayInfo& day);
    // The day's gifts, and the chest that it brings, are the player's from now on, and wait to be shown.
    // Answers that chest. Nothing is given twice for a day.
    std::optional<protos::ChestData> Collect(const Page& page);

    // When one was collected last; none if never.
    std::optional<Engine::DateTime> CollectedAt() const;

    void ForgetPlayer() {}

private:
    bool HasCollected(int date) const;
    // Where the player is now it was a later date already when they collected the last gift: they have flown
    // east. They may never have seen that date, and it ends no row.
    std::optional<int> DateFlownOver() const;
    int DaysInARowBefore(int date) const;
    void Report(const Page& page, const std::vector<Gain>& gifts);

    const Rules::RewardsCalendarInfo rewardsCalendarInfo;
    // Each by itself, so that one on which the clock was wrong takes none of the others.
    Stored<std::vector<int>> collectedDates{"rewardCalendarDates"};
    Stored<int> collectedAt{"LastRewardsCalendarCollectTimestamp"};
    Stored<int> event{"rewardCalendarEventId"};
    Stored<int> progression{"rewardCalendarProgression"};
    Stored<int> startedAtLevel{"rewardCalendarStartedAtLevel"};
    Stored<int> firstDisplayed{"rewardCalendarFirstDisplayed"};
    Stored<Engine::DateTime> endsAt{"rewardCalendarTimer"};
};

}  // namespace Game
