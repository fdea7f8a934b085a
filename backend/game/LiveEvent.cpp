/*
 * Follows one player through the runs of a calendar event, and scales prizes to what that player
 * earns. Begin fixes the run's number and the player's earnings in an Attendance. From then on
 * RunOf derives the times from that record, with moved times taking precedence over the
 * calendar's. GrowPrizes uses the same fixed earnings, while its variant for a Turn measures them
 * afresh. It multiplies a message in place, so the same message must not pass through it twice.
 */
#include "backend/game/LiveEvent.h"

#include <cmath>

#include "protocol/reward.pb.h"
#include "rules/AllBuilt.h"

namespace Backend {
namespace {

// Keeps two leading digits: 12,345 by a factor of 1 has the unit 1,000 and becomes 12,000. Below
// 100 the unit stays 1, so 57.6 becomes 58.
std::int64_t Grown(std::int64_t amount, double factor) {
    const double exact = static_cast<double>(amount) * factor;
    // Keeps zero away from the logarithm, and a small prize from vanishing: 1 by 0.3 would round
    // to 0, but gives 1.
    if (exact < 1) return std::max<std::int64_t>(amount > 0 ? 1 : 0, std::llround(exact));
    const double unit = std::pow(10, std::max(0.0, std::floor(std::log10(exact)) - 1));
    return std::llround(std::round(exact / unit) * unit);
}

// A win of 0 coins marks a player who has built everything; GrowPrizes reads it that way.
Attendance AttendanceNow(const Turn& turn) {
    const bool hasUseForCoins = !Rules::IsAllBuilt(turn.player.park, turn.rules.parks);
    return {.coinsOfAWin = hasUseForCoins ? turn.player.coinsOfAWin : 0,
            .entryFee = turn.rules.entryFees.GetEntryFee(turn.player.matchLevel, 1),
            .coinsForATicket = Rules::coinsForATicket};
}

// What is given together holds each kind once.
void AddUpTickets(google::protobuf::RepeatedPtrField<protos::PlayerAward>& awards) {
    // Only later awards are erased, so the pointer to the first stays valid. The sum isn't rounded
    // again: 750 and 25 give 775.
    protos::PlayerAward* tickets = nullptr;
    for (auto award = awards.begin(); award != awards.end();) {
        const bool areTickets = award->type() == protos::AWARD_TICKETS;
        if (areTickets && tickets) {
            tickets->set_quantity(tickets->quantity() + award->quantity());
            award = awards.erase(award);
            continue;
        }
        if (areTickets) tickets = &*award;
        ++award;
    }
}

}  // namespace

bool HasHeardAll(const Turn& turn, Deed deed) {
    if (deed == Deed::GameBegun) return true;
    return turn.guest.hasStarted && (deed == Deed::LevelWon || deed == Deed::LevelLost);
}

bool LiveEvent::IsNew(const Turn& turn, const Attendance& attendance) const {
    // The calendar may answer with a run that is still to come, hence IsAt. Comparing numbers
    // keeps players from entering again a run that EndIn closed early for them.
    const Rules::EventRun run = turn.rules.events.calendar.NowOrNext(name, turn.now);
    return run.IsAt(turn.now) && run.number != attendance.number && !IsOn(turn, attendance) &&
           turn.rules.featureUnlocks.IsOpen(feature, turn.player.matchLevel);
}

void LiveEvent::Begin(const Turn& turn, Attendance& attendance) const {
    // Overwrites the whole Attendance, `paid` and the moved times included, which is why Enter
    // restores `paid` afterwards.
    attendance = AttendanceNow(turn);
    attendance.number = turn.rules.events.calendar.NowOrNext(name, turn.now).number;
}

Rules::EventRun LiveEvent::RunOf(const Turn& turn, const Attendance& attendance) const {
    Rules::EventRun run = turn.rules.events.calendar.Run(name, attendance.number);
    // movedEnd alone decides, so whoever sets it must set movedBegin too.
    if (attendance.movedEnd != never) {
        run.beginsAt = attendance.movedBegin;
        run.endsAt = attendance.movedEnd;
    }
    return run;
}

void LiveEvent::EndIn(const Turn& turn, Attendance& attendance, std::int64_t seconds) const {
    // Must come before movedEnd is set: from then on RunOf returns movedBegin, which may still be
    // `never`.
    attendance.movedBegin = RunOf(turn, attendance).beginsAt;
    attendance.movedEnd = turn.now + std::chrono::seconds(Within32Bits(seconds));
}

void LiveEvent::BeginAfter(const Turn& turn, int last, Attendance& attendance) const {
    const Rules::EventCalendar& calendar = turn.rules.events.calendar;
    // If `last` is 8 while the calendar is still at 7, the loop below steps over 7 and 8 to reach
    // 9.
    Rules::EventRun next = calendar.NowOrNext(name, turn.now);
    while (next.number >= 0 && next.number <= last) next = calendar.NowOrNext(name, next.endsAt);
    attendance = AttendanceNow(turn);
    attendance.number = next.number;
    attendance.movedBegin = turn.now;
    attendance.movedEnd = turn.now + (next.endsAt - next.beginsAt);
}

void GrowPrizes(const Turn& turn, google::protobuf::Message& message) {
    GrowPrizes(AttendanceNow(turn), message);
}

void GrowPrizes(const Attendance& attendance, google::protobuf::Message& message) {
    const bool hasUseForCoins = attendance.coinsOfAWin != 0;
    if (auto* award = dynamic_cast<protos::PlayerAward*>(&message)) {
        // Comes before both multiplications, so that converted coins grow by the entry fee as
        // tickets do: 3,000 coins at 10 a ticket are 300, and a fee of 250 makes them 750.
        if (award->type() == protos::AWARD_COINS && !hasUseForCoins) {
            award->set_type(protos::AWARD_TICKETS);
            award->set_quantity(award->quantity() / attendance.coinsForATicket);
        }
        if (award->type() == protos::AWARD_COINS)
            award->set_quantity(Grown(award->quantity(), attendance.coinsOfAWin / 1000.0));
        if (award->type() == protos::AWARD_TICKETS)
            award->set_quantity(Grown(award->quantity(), attendance.entryFee / 100.0));
    }
    const google::protobuf::Reflection& reflection = *message.GetReflection();
    std::vector<const google::protobuf::FieldDescriptor*> fields;
    reflection.ListFields(message, &fields);
    for (const google::protobuf::FieldDescriptor* field : fields) {
        if (field->cpp_type() != google::protobuf::FieldDescriptor::CPPTYPE_MESSAGE || field->is_map())
            continue;
        if (!field->is_repeated()) {
            GrowPrizes(attendance, *reflection.MutableMessage(&message, field));
            continue;
        }
        for (int i = 0; i < reflection.FieldSize(message, field); ++i)
            GrowPrizes(attendance, *reflection.MutableRepeatedMessage(&message, field, i));
        // Has to follow the loop, as only then have coins become tickets that may stand beside
        // others.
        if (!hasUseForCoins && field->message_type() == protos::PlayerAward::descriptor())
            AddUpTickets(*reflection.MutableRepeatedPtrField<protos::PlayerAward>(&message, field));
    }
}

}  // namespace Backend
