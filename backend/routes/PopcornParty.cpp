/*
 * Runs an event in which a total grows with one kind of power-up fired, up to the last of its
 * milestones. PopcornPartyInfo holds the events that can be run, Popcorn the player's own total,
 * and popcornParty answers whether a run is new, told or over. EventOf brings the three together,
 * and both the descriptions and the counting in Hear go through it. A player enters a new run in
 * EnterAndDescribe, either by its route or at the start of the game.
 */
#include "backend/game/LiveEvent.h"
#include "protocol/meter_fill.pb.h"
#include "protocol/primitives.pb.h"
#include "protocol/routes/MeterFillRoutes.h"

namespace Backend::Routes {
namespace {

using Rivoze::Server::Routes::MeterFillRoutes;

constexpr LiveEvent popcornParty{"meter-fill", "meter_fill"};

struct PopcornPartyInfo {
    static auto Fields() { return Engine::Members<&PopcornPartyInfo::events>(); }
    void Check() const {
        // EventOf takes a remainder by the number of events, which an empty list would turn into a
        // division by zero.
        Engine::DataReader::Expect(!events.empty(), "nothing would take place");
        for (const protos::MeterFillEvent& event : events) {
            std::int64_t amount = 0;
            Engine::DataReader::Expect(event.type() != protos::METER_FILL_EVENT_TYPE_UNKNOWN,
                                       "no piece fills the machine");
            Engine::DataReader::Expect(event.milestones_size() > 0, "there are no prizes");
            Engine::DataReader::Expect(event.milestones_size() <= Rules::mostMilestones,
                                       "there is no room for so many prizes");
            for (const protos::MeterFillEventMilestone& milestone : event.milestones()) {
                // Totals must rise strictly, and the first must be above 0: 10, 25, 60 passes,
                // while 10, 25, 25 stops at the third. Describe uses the number of milestones
                // reached as an index, and Hear takes the last one as the cap, so both depend on
                // this order.
                Engine::DataReader::Expect(milestone.total_amount_needed() > amount,
                                           "each prize takes more popcorn");
                Engine::DataReader::Expect(milestone.rewards_size() > 0, "a prize holds nothing");
                amount = milestone.total_amount_needed();
            }
        }
    }

    std::vector<protos::MeterFillEvent> events;
};

struct Popcorn : Attendance {
    static constexpr auto table = "popcornParty";
    static auto Fields() { return Attendance::Fields() + Engine::Members<&Popcorn::amount>(); }

    int amount = 0;
};

// None while nothing goes on for the player.
const protos::MeterFillEvent* EventOf(Turn& turn) {
    const Popcorn& popcorn = turn.Own<Popcorn>();
    const auto* info = popcornParty.Find<PopcornPartyInfo>(turn);
    if (!info || !popcornParty.IsTold(turn, popcorn, popcorn.amount)) return nullptr;
    // The content number wraps around the list: with 3 events, content 7 gives events[1]. The
    // pointer leads into the shared info, so callers only read through it.
    return &info->events[static_cast<std::size_t>(popcornParty.RunOf(turn, popcorn).content) %
                         info->events.size()];
}

// One without a name says that none runs.
protos::MeterFillEvent DescribeEvent(Turn& turn) {
    protos::MeterFillEvent described;
    if (const protos::MeterFillEvent* event = EventOf(turn)) {
        // Announce works on a copy, which leaves the event in the shared info as it was.
        described = *event;
        popcornParty.Announce(turn, turn.Own<Popcorn>(), described);
    }
    return described;
}

protos::MeterFillEvent EnterAndDescribe(Turn& turn) {
    Popcorn& popcorn = turn.Own<Popcorn>();
    // Entering comes first, so that DescribeEvent already sees the run just entered. A run that
    // isn't new is described without entering again.
    if (popcornParty.IsNew(turn, popcorn)) popcornParty.Enter(turn, popcorn);
    return DescribeEvent(turn);
}

protos::PlayerMeterFillData Describe(Turn& turn) {
    protos::PlayerMeterFillData data;
    const protos::MeterFillEvent* event = EventOf(turn);
    if (!event) return data;
    const int amount = turn.Own<Popcorn>().amount;
    const auto reached = std::ranges::count_if(
        event->milestones(),
        [amount](const protos::MeterFillEventMilestone& one) { return one.total_amount_needed() <= amount; });
    data.set_current_total_amount(amount);
    // With milestones at 10, 25 and 60, an amount of 25 has reached two, so the index is 2 and
    // points at the prize still ahead. At 60 the index is 3, one past the last, and the meter is
    // full.
    data.set_current_milestone_index(reached);
    data.set_is_meter_full(reached == event->milestones_size());
    return data;
}

// An empty event would count as running, so that none is told of where none runs. Home asks for the next one
// when the last is still told.
void TellAtStart(Turn& turn, protos::StartupResponse& response) {
    protos::MeterFillEvent event = EventOf(turn) ? DescribeEvent(turn) : EnterAndDescribe(turn);
    // Calling a mutable_ accessor is enough to mark its field as set, so this has to return before
    // either is touched.
    if (event.id().empty()) return;
    *response.mutable_meter_fill_event() = std::move(event);
    *response.mutable_player_data()->mutable_meter_fill() = Describe(turn);
}

Deed DeedThatFills(protos::MeterFillEventType type) {
    switch (type) {
        case protos::METER_FILL_EVENT_TYPE_BOMBS: return Deed::BombFired;
        case protos::METER_FILL_EVENT_TYPE_COLOR_BOMBS: return Deed::ColorBombFired;
        case protos::METER_FILL_EVENT_TYPE_WINGED_BOMB: return Deed::WingedBombFired;
        // Takes rockets and whatever type has no case above; Check has already refused the unknown
        // one.
        default: return Deed::RocketFired;
    }
}

void Hear(Turn& turn, Deed deed, int count) {
    int& amount = turn.Own<Popcorn>().amount;
    // Once the run is over, deeds no longer count. The total stays until HasHeardAll agrees, and
    // only then goes back to 0.
    if (popcornParty.HasEnded(turn, turn.Own<Popcorn>())) {
        if (HasHeardAll(turn, deed)) amount = 0;
        return;
    }
    const protos::MeterFillEvent* event = EventOf(turn);
    if (!event || deed != DeedThatFills(event->type())) return;
    // Full is full.
    const auto most = static_cast<int>(event->milestones().rbegin()->total_amount_needed());
    // With the last milestone at 60, an amount of 55 and a count of 10 end at 60. Check makes sure
    // that there is a last milestone.
    amount = std::min(amount + count, most);
}

// The game pays the prizes, as it sees the total pass them.
void TellAfterLevel(Turn& turn, protos::Match3FinishResponse& response) {
    if (EventOf(turn)) *response.mutable_meter_fill_data() = Describe(turn);
}

// --- For developers

void EndInSeconds(Turn& turn, const protos::SingleInt64& seconds) {
    popcornParty.EndIn(turn, turn.Own<Popcorn>(), seconds.value());
}

void CreateMore(Turn& turn) { popcornParty.BeginAnother(turn, turn.Own<Popcorn>()); }

}  // namespace

// A machine fills with popcorn as the player fires one kind of power-up.
Feature PopcornParty() {
    // Only GetActiveEvent can enter the player into a run; Get reports the meter as it stands, and
    // an empty message when no event is told.
    return {.routes = {{MeterFillRoutes::GetActiveEvent, EnterAndDescribe}, {MeterFillRoutes::Get, Describe}},
            .tellAtStart = TellAtStart,
            .hear = Hear,
            .tellAfterLevel = TellAfterLevel,
            .forDevelopers = {{MeterFillRoutes::EndEventInSeconds, EndInSeconds},
                              {MeterFillRoutes::CreateMore, CreateMore}},
            .remembers = {Memory::Of<Popcorn>}};
}

}  // namespace Backend::Routes
