#include "backend/game/LiveEvent.h"
#include "engine/core/Version.h"
#include "protocol/reward.pb.h"

namespace Backend::Routes {
namespace {

using Engine::ParseVersion;

struct AppUpdateInfo {
    static auto Fields() {
        return Engine::Members<&AppUpdateInfo::version,
                               Engine::As("awards_if_update", &AppUpdateInfo::gift)>();
    }
    void Check() const {
        Engine::DataReader::Expect(ParseVersion(version).has_value(), "this is no version");
        Engine::DataReader::Expect(!gift.empty(), "there is nothing to give");
    }

    std::string version;  // the newest that there is
    std::vector<protos::PlayerAward> gift;
};

struct Updates {
    static constexpr auto table = "updates";
    static auto Fields() {
        return Engine::Members<&Updates::version, &Updates::isPromised, &Updates::owedTo,
                               &Updates::rewarded>();
    }

    std::string version;      // with which the player came last
    bool isPromised = false;  // a gift for a newer one
    std::string owedTo;       // the device that was told of it, until it was heard
    std::string rewarded;     // the newest version that brought one, on whichever device
};

void TellAtStart(Turn& turn, protos::StartupResponse& response) {
    const auto* info = turn.rules.events.Find<AppUpdateInfo>("app-update");
    const auto version = ParseVersion(turn.guest.version);
    if (!info || !version) return;
    Updates& updates = turn.Own<Updates>();
    if (updates.isPromised && version > ParseVersion(updates.version) &&
        version > ParseVersion(updates.rewarded)) {
        updates.owedTo = turn.guest.device;
        updates.rewarded = turn.guest.version;
    }
    updates.version = turn.guest.version;
    const auto newest = ParseVersion(info->version);
    updates.isPromised = version < newest && ParseVersion(updates.rewarded) < newest;
    const bool isOwed = !updates.owedTo.empty() && updates.owedTo == turn.guest.device;
    if (!updates.isPromised && !isOwed) return;
    auto& told = *response.mutable_app_update_incentive();
    told.set_enabled(updates.isPromised);
    if (updates.isPromised) told.mutable_awards_if_update()->Add(info->gift.begin(), info->gift.end());
    if (isOwed) told.mutable_awards_received()->Add(info->gift.begin(), info->gift.end());
    GrowPrizes(turn, told);
}

void Hear(Turn& turn, Deed deed, int /*count*/) {
    if (deed != Deed::GameBegun) return;
    Updates& updates = turn.Own<Updates>();
    if (updates.owedTo == turn.guest.device) updates.owedTo.clear();
}

}  // namespace

// Promises players something for a newer game, and gives it to them once they come with one. The game pays.
Feature AppUpdate() {
    return {.routes = {}, .tellAtStart = TellAtStart, .hear = Hear, .remembers = {Memory::Of<Updates>}};
}

}  // namespace Backend::Routes
