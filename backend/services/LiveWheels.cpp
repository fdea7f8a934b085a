/*
 * Turns wheels for tickets, all of which are rows in spins: the field is -1 until the ticket is
 * spun and then holds where the wheel stopped. AddDueTickets adds rows for the day and for
 * payments, and Hear adds them for events. List and Spin both call it first, so a ticket is there
 * whichever of them comes first. Spin draws the field once, stores it and owes the prize, and
 * DescribeGroup then shows the tickets that are left.
 */
#include <algorithm>
#include <nlohmann/json.hpp>

#include "backend/live/LiveWorld.h"
#include "backend/live/Triggers.h"
#include "engine/core/Clock.h"
#include "engine/core/DateText.h"
#include "engine/core/Uuid.h"

namespace Backend {
namespace {

using Engine::Json;
using namespace Live;

constexpr std::int64_t day = 24 * 60 * 60, week = 7 * day;

// The day is that of UTC, and it is part of the ticket's name, so a new ticket is possible from
// midnight UTC on.
std::string Today() { return Engine::FormatDate(Engine::Clock::Current().UtcNow(), "yyyy-MM-dd"); }
std::int64_t Now() { return Engine::Clock::Current().UtcNow().UnixSeconds(); }

// Null when no group has this id; otherwise it points into the content.
const WheelPlan* FindGroup(const Call& call, const std::string& id) {
    const std::vector<WheelPlan>& groups = Content::Of(call).wheels;
    const auto found = std::ranges::find(groups, id, &WheelPlan::id);
    return found != groups.end() ? &*found : nullptr;
}

// "prize-wheel-free"
std::string WheelId(const WheelPlan& group, const std::string& kind) { return group.id + "-" + kind; }

// Whatever isn't "free" counts as premium, so callers pass only these two.
const std::vector<WheelPlan::Field>& FieldsOf(const WheelPlan& group, const std::string& kind) {
    return kind == "free" ? group.free : group.premium;
}

// The ticket and the wheel make the key, so adding "free-2024-05-01" again changes nothing, even
// after it was spun. That is what lets AddDueTickets run on every request.
void AddTicket(const Call& call, const std::string& ticket, const std::string& wheel,
               const std::string& payment) {
    call.database.Run("INSERT OR IGNORE INTO spins VALUES (?, ?, ?, ?, ?, -1, ?)",
                      {call.player.tenant, call.player.id, ticket, wheel, Now(), payment});
}

// A payment for the wheel's product of the last week that no spin came with yet. Its number, or nothing.
std::string UnspentPayment(const Call& call, const WheelPlan& group) {
    // A payment is used as soon as a row carries it, spun or not. It is looked for in its own
    // column rather than in the ticket's name, as Spin may rename the ticket.
    const std::vector<Row> rows = call.database.Run(
        "SELECT id FROM orders WHERE tenant = ? AND account = ? AND product = ? AND isForMoney AND paidAt > "
        "? AND "
        "id NOT IN (SELECT payment FROM spins WHERE tenant = ? AND player = ?) ORDER BY paidAt LIMIT 1",
        {call.player.tenant, call.player.id, group.sku, Now() - week, call.player.tenant, call.player.id});
    return rows.empty() ? "" : rows[0][0];
}

// Whatever the player may turn without asking anybody.
void AddDueTickets(const Call& call, const WheelPlan& group) {
    // Groups with triggers get no daily ticket; theirs come from Hear.
    if (!group.triggers) AddTicket(call, "free-" + Today(), WheelId(group, "free"), "");
    if (group.premium.empty()) return;
    // Ends because each new row carries its payment, which the next search then leaves out.
    for (std::string payment; !(payment = UnspentPayment(call, group)).empty();) {
        AddTicket(call, "paid-" + payment, WheelId(group, "premium"), payment);
    }
}

Json DescribeWheel(const Call& call, const WheelPlan& group, const std::string& kind) {
    const std::string id = WheelId(group, kind);
    const bool isFree = kind == "free";
    Json wedges = Json::array(), tickets = Json::array();
    for (const WheelPlan::Field& field : FieldsOf(group, kind)) {
        wedges.push_back(
            {{"type", "WEDGE_TYPE_REGULAR"}, {"weight", field.chance}, {"reward", Reward(call, field)}});
    }
    // Asks for no date, so tickets of earlier days that weren't spun are still listed, the oldest
    // first.
    for (const Row& row : call.database.Run("SELECT ticket FROM spins WHERE tenant = ? AND player = ? AND "
                                            "wheel = ? AND field < 0 ORDER BY madeAt",
                                            {call.player.tenant, call.player.id, id})) {
        tickets.push_back(row[0]);
    }
    Json wheel{{"id", id},
               {"type", isFree ? "WHEEL_TYPE_FREE" : "WHEEL_TYPE_PREMIUM"},
               {"tickets", tickets},
               {"wedges", wedges}};
    if (!isFree) wheel["price"] = {{"type", "CURRENCY_TYPE_CASH"}, {"sku", group.sku}, {"price_point", 99}};
    return wheel;
}

Json DescribeGroup(const Call& call, const WheelPlan& group) {
    // Has to come before the wheels are described, as they read their tickets from the table. So
    // even a request that only lists may write.
    AddDueTickets(call, group);
    Json wheels = Json::array();
    for (const char* kind : {"free", "premium"}) {
        if (!FieldsOf(group, kind).empty()) wheels.push_back(DescribeWheel(call, group, kind));
    }
    Engine::DateTime tomorrow = Engine::Clock::Current().UtcNow();
    // Cuts off the time and adds a day: 15:30 on 1 May gives 0:00 on 2 May, just when Today
    // changes.
    tomorrow = tomorrow - tomorrow.TimeOfDay() + std::chrono::days(1);
    Json described{{"id", group.id},
                   {"name", group.name},
                   {"description", group.name + "_message"},
                   {"game_id", "165"},
                   {"manual", !group.triggers},
                   {"segment_id", group.segment.value_or("")},
                   {"free_ticket_reset_time", Engine::ToIsoText(tomorrow)},
                   {"wheels", wheels}};
    if (group.triggers) {
        described["trigger"] = {{"type", "TRIGGER_TYPE_ACTIVE"}, {"trigger_events", *group.triggers}};
    }
    return described;
}

Answer List(const Call& call) {
    Json groups = Json::array();
    for (const WheelPlan& group : Content::Of(call).wheels) groups.push_back(DescribeGroup(call, group));
    return Json{{"grouped_wheels", groups}};
}

struct SpinWish {
    std::string wheelId, ticket;
    static auto Fields() {
        return Engine::Members<Engine::As("wheel_id", &SpinWish::wheelId), &SpinWish::ticket>();
    }
};

// Takes the chances off the drawn number until it falls below 0. With chances of 50, 30 and 20, a
// 65 leaves 15 after the first and -15 after the second, so it stops at field 1. Where the chances
// add up to less than 100, the numbers above their sum go to field 0.
int DrawField(const std::vector<WheelPlan::Field>& fields, Lot lot) {
    int rest = lot.Draw(100);
    for (std::size_t i = 0; i < fields.size(); ++i) {
        rest -= fields[i].chance;
        if (rest < 0) return static_cast<int>(i);
    }
    return 0;
}

// A ticket stops at the same field however often it is asked about: no answer that is lost costs a prize.
Answer Spin(const Call& call, const SpinWish& wish) {
    const WheelPlan* const group = FindGroup(call, call.path[7]);
    // Takes "free" for anything that isn't exactly the premium wheel; the next line then compares
    // the whole id, so a wheel of another group is refused. It also refuses a kind without fields,
    // which leaves DrawField at least one.
    const std::string kind = group && wish.wheelId == WheelId(*group, "premium") ? "premium" : "free";
    if (!group || FieldsOf(*group, kind).empty() || wish.wheelId != WheelId(*group, kind)) {
        return Answer::Error(404, "There is no such wheel");
    }
    const std::vector<WheelPlan::Field>& fields = FieldsOf(*group, kind);
    // The player may spin without having listed the wheels, and today's ticket wouldn't exist yet.
    AddDueTickets(call, *group);
    const auto find = [&] {
        return call.database.Run(
            "SELECT field FROM spins WHERE tenant = ? AND player = ? AND ticket = ? AND wheel = ?",
            {call.player.tenant, call.player.id, wish.ticket, wish.wheelId});
    };
    std::vector<Row> known = find();
    // The game gives a spin that it sold a number of its own.
    if (known.empty() && kind == "premium") {
        // Gives one paid ticket that wasn't spun the game's number. The row keeps its payment, so
        // no second ticket is made for it, and asking again with the same number finds this row
        // and takes no other. Where no paid ticket is left, nothing changes and the spin is
        // refused.
        call.database.Run(
            "UPDATE spins SET ticket = ? WHERE tenant = ? AND player = ? AND ticket = (SELECT ticket FROM "
            "spins "
            "WHERE tenant = ? AND player = ? AND wheel = ? AND field < 0 AND payment <> '' LIMIT 1)",
            {wish.ticket, call.player.tenant, call.player.id, call.player.tenant, call.player.id,
             wish.wheelId});
        known = find();
    }
    if (known.empty()) return Answer::Error(409, "This is no ticket for it");
    auto field = static_cast<int>(known[0].Number(0));
    // Only a ticket that wasn't spun is drawn and owed. One that was skips all this and answers
    // with the stored field.
    if (field < 0) {
        field = DrawField(fields, Lot(call, wish.wheelId + ' ' + wish.ticket));
        call.database.Run(
            "UPDATE spins SET field = ? WHERE tenant = ? AND player = ? AND ticket = ? AND wheel = ?",
            {field, call.player.tenant, call.player.id, wish.ticket, wish.wheelId});
        Owe(call, "wheel-" + wish.wheelId + "-" + wish.ticket, fields[field]);
    }
    // Described after the field is stored, so the spun ticket is no longer among those left.
    return Json{{"field", field}, {"grouped_wheel", DescribeGroup(call, *group)}};
}

struct HeardEvent {
    std::string eventName, traceId;
    static auto Fields() {
        return Engine::Members<Engine::As("event_name", &HeardEvent::eventName),
                               Engine::As("trace_id", &HeardEvent::traceId)>();
    }
};

// A wheel that waits for something comes once a day at most.
Answer Hear(const Call& call, const HeardEvent& event) {
    // One event can wake several groups, each with a ticket and a push of its own.
    for (const WheelPlan& group : Content::Of(call).wheels) {
        if (!group.triggers || std::ranges::find(*group.triggers, event.eventName) == group.triggers->end())
            continue;
        const std::string ticket = "event-" + Today(), wheel = WheelId(group, "free");
        // Asked for before adding, as AddTicket passes over a duplicate without a word, and the
        // push would go out again with each event of the day.
        const bool hasCome =
            !call.database
                 .Run(
                     "SELECT 1 FROM spins WHERE tenant = ? AND player = ? AND ticket = ? AND wheel "
                     "= ?",
                     {call.player.tenant, call.player.id, ticket, wheel})
                 .empty();
        if (hasCome) continue;
        AddTicket(call, ticket, wheel, "");
        constexpr int wheelAction = 1;
        // The payload is JSON written as a text, inside a push that is itself stored as text.
        const Json push{{"content_id", group.id},
                        {"payload", Json{{"ticket_id", ticket}}.dump()},
                        {"type", wheelAction},
                        {"trace_id", event.traceId}};
        Triggers(call.database).Add(call.player, push.dump());
    }
    return {};
}

}  // namespace

// Has a free spin for everybody each day, others for those to whom something happened, and some that come
// along with a purchase.
Service LiveWheels() {
    return {
        .names = {"live"},
        .tables = {"spins (tenant TEXT, player TEXT, ticket TEXT, wheel TEXT, madeAt INTEGER, field INTEGER, "
                   "payment TEXT, PRIMARY KEY (tenant, player, ticket, wheel)) WITHOUT ROWID"},
        .operations = {{"POST /api/v1/events", Hear},
                       {"GET /api/v1/games/*/player/*/wheels", Tokened<List>},
                       {"POST /api/v1/games/*/player/*/wheels/*/spin", Spin}}};
}

}  // namespace Backend
