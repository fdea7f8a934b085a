/*
 * Works out from the date alone when events run. NowOrNext counts whole days since the epoch and
 * picks a run number, Run turns the number into a length and a kind, and RunOf adds the dates. For
 * events that follow themselves the number counts runs; for those in turn it is the day since the
 * epoch on which the run begins. The divisions here rely on the minimums that Check demands.
 */
#include "rules/events/EventCalendar.h"

#include "engine/core/Journal.h"
#include "engine/storage/Content.h"
#include "rules/Tables.h"

namespace Rules {

using std::chrono::days;

// Gaps between slots are fine, overlaps are not. After a slot at day 0 for 3 days, the next may
// begin at day 3 or later, and the last must end within the round.
void CalendarInfo::Check() const {
    for (const Always& one : always) ExpectAtLeast(1, one.days, "always: days");
    ExpectAtLeast(1, inTurn.days, "in_turn: days");
    ExpectAscending(inTurn.slots, &Slot::day, "in_turn: slots");
    int free = 0;
    for (const Slot& slot : inTurn.slots) {
        ExpectAtLeast(free, slot.day, "in_turn: one begins before the last has ended: day");
        ExpectAtLeast(1, slot.days, "in_turn: slots: days");
        free = slot.day + slot.days;
    }
    ExpectAtLeast(free, inTurn.days, "in_turn: the last one ends too late: days");
}

EventCalendar::EventCalendar() : EventCalendar(LoadTable<CalendarInfo>("events/calendar")) {
    for (const CalendarInfo::Slot& slot : info.inTurn.slots) {
        if (!Engine::Content::Current().Exists("tables/events/" + slot.event))
            Engine::LogError("The calendar has an event that doesn't exist: '" + slot.event + "'");
    }
}

EventRun EventCalendar::RunOf(int number, int content, int day, int length) const {
    return {number, content, info.epoch + days(day), info.epoch + days(day + length)};
}

// With a round of 10 days, number 12 is the slot that begins on day 2 of the second round. A
// number on which the event doesn't begin gives an empty run, whose number is -1.
EventRun EventCalendar::Run(std::string_view event, int number) const {
    if (number < 0) return {};
    for (const CalendarInfo::Always& one : info.always) {
        if (one.event == event) return RunOf(number, number, number * one.days, one.days);
    }
    for (const CalendarInfo::Slot& slot : info.inTurn.slots) {
        if (slot.event == event && slot.day == number % info.inTurn.days)
            return RunOf(number, slot.content, number, slot.days);
    }
    return {};
}

EventRun EventCalendar::NowOrNext(std::string_view event, Engine::DateTime now) const {
    // Rounding down matters before the epoch: an hour earlier is day -1, where a plain cast would
    // make it day 0.
    const auto today = static_cast<int>(std::chrono::floor<days>(now - info.epoch).count());
    if (today < 0) return {};
    for (const CalendarInfo::Always& one : info.always) {
        if (one.event == event) return Run(event, today / one.days);
    }
    // The day on which the current round began: for day 25 and rounds of 10 days that is 20.
    const int round = today / info.inTurn.days * info.inTurn.days;
    // The following round is needed when the event's last slot in this one is over. As slots
    // ascend by day, the first that hasn't ended is the earliest.
    for (int begin = round; begin <= round + info.inTurn.days; begin += info.inTurn.days) {
        for (const CalendarInfo::Slot& slot : info.inTurn.slots) {
            if (slot.event == event && begin + slot.day + slot.days > today)
                return Run(event, begin + slot.day);
        }
    }
    return {};
}

EventRun EventCalendar::Next(std::string_view event, Engine::DateTime now) const {
    const EventRun next = NowOrNext(event, now);
    // A run's end isn't part of it, so asking again at that very moment finds the run after it.
    return next.IsAt(now) ? NowOrNext(event, next.endsAt) : next;
}

}  // namespace Rules
