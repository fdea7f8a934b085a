#pragma once

#include "backend/game/Feature.h"
#include "protocol/Timestamps.h"
#include "rules/events/EventInfo.h"

namespace Backend {

// With this begins what an event remembers of a player:
//
//     struct Streak : Attendance {
//         static constexpr auto table = "dropZone";
//         static auto Fields() { return Attendance::Fields() + Engine::Members<&Streak::wins>(); }
//         int wins = 0;
//     };
struct Attendance {
    static auto Fields() {
        return Engine::Members<&Attendance::number, &Attendance::coinsOfAWin, &Attendance::entryFee,
                               &Attendance::coinsForATicket, &Attendance::movedBegin, &Attendance::movedEnd,
                               &Attendance::paid>();
    }
    // A run brings its result once. The player comes to it again where a clock was ahead, or is behind.
    bool IsPaid() const { return number == paid; }

    // Of the run that the player is in, or was in last.
    int number = -1;
    // What a win brought them when they entered, and what a level cost. Prizes are so much larger than their
    // file says, and stay as they were shown. Whoever has built everything has no use for coins, and gets
    // tickets.
    int coinsOfAWin = 1000, entryFee = 100;
    // How many coins of the file are a ticket to them. Who entered with an older server keeps its ten.
    int coinsForATicket = 10;
    // Where a developer wants its times otherwise than the calendar.
    Engine::DateTime movedBegin = never, movedEnd = never;
    // The last run whose result they have had, where players are ranked.
    int paid = -1;
};

// An event that comes and goes by the calendar. The routes of each stand in a file of their own: copy
// backend/routes/DropZone.cpp.
class LiveEvent {
public:
    // As the calendar and its file name it, "drop-zone", and as FeatureUnlocks does, "drop_zone".
    constexpr LiveEvent(const char* name, const char* feature) : name(name), feature(feature) {}

    // What its file holds; none where that has a fault. Then nobody may enter.
    template <class Info>
    const Info* Find(const Turn& turn) const {
        return turn.rules.events.Find<Info>(name);
    }

    // Whether a run takes place that the player may enter, and isn't in yet. They enter when their game
    // starts or asks the event's own route: until then all stays as it was at the end. Only a new day of
    // tasks begins with the end of a level as well.
    bool IsNew(const Turn& turn, const Attendance& attendance) const;
    // Begins it. The record forgets the one before, but not that it was paid. Who comes to a run that lies
    // before that one, as a clock was ahead or is behind, has nothing to win or lose in it.
    template <class Record>
    void Enter(const Turn& turn, Record& record) const {
        const int paid = record.paid;
        record = {};
        Begin(turn, record);
        record.paid = std::min(paid, record.number);
    }

    Rules::EventRun RunOf(const Turn& turn, const Attendance& attendance) const;
    // Whether what the player does counts.
    bool IsOn(const Turn& turn, const Attendance& attendance) const {
        return RunOf(turn, attendance).IsAt(turn.now);
    }
    // Whether there is a result. One that hasn't begun, as a clock was ahead when the player entered, has
    // none.
    bool HasEnded(const Turn& turn, const Attendance& attendance) const {
        return RunOf(turn, attendance).endsAt <= turn.now;
    }

    // Whether the game is told what the player has reached. The answer to the last level may be lost: so one
    // that has ended is told until `HasHeardAll`, whereupon whoever counts there forgets the total.
    bool IsTold(const Turn& turn, const Attendance& attendance, int total) const {
        return IsOn(turn, attendance) || (total > 0 && HasEnded(turn, attendance));
    }

    // "drop-zone-728"
    std::string NameOf(const Attendance& attendance) const {
        return name + ('-' + std::to_string(attendance.number));
    }
    template <class Message>
    void TellTimes(const Turn& turn, const Attendance& attendance, Message& event) const {
        const Rules::EventRun run = RunOf(turn, attendance);
        const auto beginsAt = Protocol::ToTimestamp(run.beginsAt), endsAt = Protocol::ToTimestamp(run.endsAt);
        if constexpr (requires { event.mutable_start_time(); }) {
            *event.mutable_start_time() = beginsAt;
            *event.mutable_end_time() = endsAt;
        } else {
            *event.mutable_start_time_utc() = beginsAt;
            *event.mutable_end_time_utc() = endsAt;
        }
    }
    // Gives the event's message its name and times, and lets its prizes grow with the player.
    template <class Message>
    void Announce(const Turn& turn, const Attendance& attendance, Message& event) const {
        event.set_id(NameOf(attendance));
        TellTimes(turn, attendance, event);
        GrowPrizes(attendance, event);
    }

    // --- For developers

    // The player's run ends so many seconds from now.
    void EndIn(const Turn& turn, Attendance& attendance, std::int64_t seconds) const;
    // The next run begins now for this player, and is as long as it would be.
    template <class Record>
    void BeginAnother(const Turn& turn, Record& record) const {
        const int last = record.number;
        record = {};
        BeginAfter(turn, last, record);
    }

private:
    void Begin(const Turn& turn, Attendance& attendance) const;
    void BeginAfter(const Turn& turn, int last, Attendance& attendance) const;

    const char* name;
    const char* feature;
};

// Whether this shows that the game has heard all that its player was told: they went on with it. What it did
// before its connection broke comes ahead of all that it is told anew.
bool HasHeardAll(const Turn& turn, Deed deed);

// Coins and tickets in all awards that a message holds, wherever they stand, rounded to two digits.
void GrowPrizes(const Attendance& attendance, google::protobuf::Message& message);
// By what the player earns now.
void GrowPrizes(const Turn& turn, google::protobuf::Message& message);

}  // namespace Backend
