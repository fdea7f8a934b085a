#include "backend/game/LiveEvent.h"
#include "protocol/drop_zone.pb.h"
#include "protocol/primitives.pb.h"
#include "protocol/routes/DropZoneRoutes.h"

namespace Backend::Routes {
namespace {

using Rivoze::Server::Routes::DropZoneRoutes;

constexpr LiveEvent dropZone{"drop-zone", "drop_zone"};

struct DropZoneInfo {
    static auto Fields() { return Engine::Members<&DropZoneInfo::events>(); }
    void Check() const {
        Engine::DataReader::Expect(!events.empty(), "nothing would take place");
        for (const protos::DropZoneEvent& event : events) {
            int wins = 0;
            Engine::DataReader::Expect(event.rewarding_milestones_size() > 0, "there are no crates");
            Engine::DataReader::Expect(event.rewarding_milestones_size() <= Rules::mostMilestones,
                                       "there is no room for so many crates");
            for (const auto& crate : event.rewarding_milestones()) {
                Engine::DataReader::Expect(crate.required_criteria() > wins, "each crate takes more wins");
                wins = crate.required_criteria();
            }
        }
    }

    std::vector<protos::DropZoneEvent> events;
};

struct Streak : Attendance {
    static constexpr auto table = "dropZone";
    static auto Fields() {
        return Attendance::Fields() + Engine::Members<&Streak::wins, &Streak::isOver, &Streak::falls>();
    }

    int wins = 0;         // levels in a row
    int falls = 0;        // from a streak before this one
    bool isOver = false;  // the last crate was won
};

// None while nothing goes on for the player. It rests while there are rounds in place of levels.
const protos::DropZoneEvent* EventOf(Turn& turn) {
    const Streak& streak = turn.Own<Streak>();
    const auto* info = dropZone.Find<DropZoneInfo>(turn);
    if (!info || streak.isOver || ChosenLevel(turn) || !dropZone.IsTold(turn, streak, streak.wins))
        return nullptr;
    return &info->events[static_cast<std::size_t>(dropZone.RunOf(turn, streak).content) %
                         info->events.size()];
}

// One without milestones says that none runs.
protos::DropZoneEvent DescribeEvent(Turn& turn) {
    protos::DropZoneEvent described;
    if (const protos::DropZoneEvent* event = EventOf(turn)) {
        described = *event;
        dropZone.Announce(turn, turn.Own<Streak>(), described);
    }
    return described;
}

protos::DropZoneEvent EnterAndDescribe(Turn& turn) {
    Streak& streak = turn.Own<Streak>();
    if (dropZone.IsNew(turn, streak)) dropZone.Enter(turn, streak);
    return DescribeEvent(turn);
}

protos::PlayerDropZoneData Describe(Turn& turn) {
    protos::PlayerDropZoneData data;
    if (!EventOf(turn)) return data;
    data.set_streak(turn.Own<Streak>().wins);
    data.set_attempt(turn.Own<Streak>().falls + 1);
    return data;
}

// Home asks for the next one when the last is still told.
void TellAtStart(Turn& turn, protos::StartupResponse& response) {
    *response.mutable_drop_zone_event() = EventOf(turn) ? DescribeEvent(turn) : EnterAndDescribe(turn);
    *response.mutable_player_data()->mutable_drop_zone() = Describe(turn);
}

void Hear(Turn& turn, Deed deed, int /*count*/) {
    Streak& streak = turn.Own<Streak>();
    if (dropZone.HasEnded(turn, streak)) {
        if (HasHeardAll(turn, deed)) streak.wins = 0;
        return;
    }
    if (deed != Deed::LevelWon && deed != Deed::LevelLost) return;
    const protos::DropZoneEvent* event = EventOf(turn);
    if (!event) return;
    // The game has heard of the last crate by now, and nothing comes after it.
    if (streak.wins >= event->rewarding_milestones().rbegin()->required_criteria()) {
        streak.isOver = true;
    } else if (deed == Deed::LevelWon) {
        ++streak.wins;
    } else if (std::exchange(streak.wins, 0) > 0) {
        ++streak.falls;
    }
}

// The game pays the crates, as it sees the streak pass them.
void TellAfterLevel(Turn& turn, protos::Match3FinishResponse& response) {
    if (EventOf(turn)) *response.mutable_drop_zone_data() = Describe(turn);
}

// --- For developers

protos::PlayerDropZoneData SetStreak(Turn& turn, const protos::SingleInt32& wins) {
    turn.Own<Streak>().wins = std::max(0, wins.value());
    return Describe(turn);
}

}  // namespace

// Crates come down to whoever wins levels in a row.
Feature DropZone() {
    return {.routes = {{DropZoneRoutes::GetEvent, EnterAndDescribe}, {DropZoneRoutes::Get, Describe}},
            .tellAtStart = TellAtStart,
            .hear = Hear,
            .tellAfterLevel = TellAfterLevel,
            .forDevelopers = {{DropZoneRoutes::SetStreak, SetStreak}},
            .remembers = {Memory::Of<Streak>}};
}

}  // namespace Backend::Routes
