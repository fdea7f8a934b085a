#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/DateTime.h"
#include "engine/data/Members.h"

namespace Rules {

struct CalendarInfo {
    // Follows itself without a gap.
    struct Always {
        static auto Fields() { return Engine::Members<&Always::event, &Always::days>(); }
        std::string event;
        int days = 0;
    };
    struct Slot {
        static auto Fields() {
            return Engine::Members<&Slot::event, &Slot::content, &Slot::day, &Slot::days>();
        }
        std::string event;
        int content = 0;  // which of the event's kinds it brings
        int day = 0, days = 0;
    };
    // Short events, one after the other, over and over.
    struct InTurn {
        static auto Fields() { return Engine::Members<&InTurn::days, &InTurn::slots>(); }
        int days = 0;
        std::vector<Slot> slots;
    };

    static auto Fields() {
        return Engine::Members<&CalendarInfo::epoch, &CalendarInfo::always,
                               Engine::As("in_turn", &CalendarInfo::inTurn)>();
    }
    void Check() const;

    Engine::DateTime epoch;
    std::vector<Always> always;
    InTurn inTurn;
};

// One time that a live event takes place. It is the same for all players, and known for years ahead.
struct EventRun {
    int number = -1;  // higher each time, and never again; none has a number below 0
    int content = 0;  // which of the event's kinds it is, modulo how many there are
    Engine::DateTime beginsAt, endsAt;

    bool IsAt(Engine::DateTime now) const { return number >= 0 && beginsAt <= now && now < endsAt; }
};

// Says from the date alone which live events take place. Days begin at midnight in UTC.
class EventCalendar {
public:
    EventCalendar();
    explicit EventCalendar(CalendarInfo info) : info(std::move(info)) {}

    // The one that takes place now, else the next one. "drop-zone"
    EventRun NowOrNext(std::string_view event, Engine::DateTime now) const;
    EventRun Next(std::string_view event, Engine::DateTime now) const;
    // The run that has this number.
    EventRun Run(std::string_view event, int number) const;

private:
    EventRun RunOf(int number, int content, int day, int days) const;

    CalendarInfo info;
};

}  // namespace Rules
