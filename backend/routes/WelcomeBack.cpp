#include "backend/game/LiveEvent.h"
#include "protocol/reward.pb.h"

namespace Backend::Routes {
namespace {

constexpr int firstLevel = 6;

struct Bonus {
    static auto Fields() { return Engine::Members<&Bonus::days, &Bonus::awards>(); }

    int days = 0;
    std::vector<protos::PlayerAward> awards;
};

struct WelcomeBackInfo {
    static auto Fields() { return Engine::Members<&WelcomeBackInfo::bonuses>(); }
    void Check() const {
        int days = 0;
        for (const Bonus& bonus : bonuses) {
            Engine::DataReader::Expect(bonus.days > days, "each bonus takes more days");
            Engine::DataReader::Expect(!bonus.awards.empty(), "a bonus holds something");
            days = bonus.days;
        }
    }

    std::vector<Bonus> bonuses;
};

// The one for which the player is still to be welcomed; of no days while there is none.
struct Absence {
    static constexpr auto table = "absences";
    static auto Fields() { return Engine::Members<&Absence::since, &Absence::days, &Absence::device>(); }

    Engine::DateTime since = never;
    int days = 0;
    std::string device;  // on which they came back: it may have the bonus already
};

const Bonus* LargestFor(const Turn& turn, int days) {
    const auto* info = turn.rules.events.Find<WelcomeBackInfo>("welcome-back");
    if (!info) return nullptr;
    const Bonus* reached = nullptr;
    for (const Bonus& bonus : info->bonuses) {
        if (bonus.days <= days) reached = &bonus;
    }
    return reached;
}

void TellAtStart(Turn& turn, protos::StartupResponse& response) {
    protos::PlayerAwards& told = *response.mutable_welcome_back_bonus();
    Absence& absence = turn.Own<Absence>();
    const Engine::DateTime since = turn.player.seenAt;
    const int days = since == never ? 0 : static_cast<int>((turn.now - since) / std::chrono::days(1));
    if (turn.player.matchLevel >= firstLevel && LargestFor(turn, days))
        absence = {since, days, turn.guest.device};
    const Bonus* bonus = LargestFor(turn, absence.days);
    if (!bonus || absence.device != turn.guest.device) return;
    told.mutable_awards()->Add(bonus->awards.begin(), bonus->awards.end());
    GrowPrizes(turn, told);
    *response.mutable_welcome_back_since_utc() = Protocol::ToTimestamp(absence.since);
}

void Hear(Turn& turn, Deed deed, int /*count*/) {
    Absence& absence = turn.Own<Absence>();
    if (deed == Deed::GameBegun && absence.device == turn.guest.device) absence = {};
}

}  // namespace

// Has something for players who come back after a long time. The game pays it.
Feature WelcomeBack() {
    return {.routes = {}, .tellAtStart = TellAtStart, .hear = Hear, .remembers = {Memory::Of<Absence>}};
}

}  // namespace Backend::Routes
