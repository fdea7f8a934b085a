#include "game/events/dropzone/DropZone.h"

#include "game/server/ServerWrapper.h"
#include "game/state/AnalyticsHandler.h"
#include "game/state/GlobalManager.h"
#include "protocol/match3.pb.h"
#include "protocol/routes/DropZoneRoutes.h"
#include "protocol/startup.pb.h"

namespace Game {

using Rivoze::Server::Routes::DropZoneRoutes;

DropZone::DropZone()
    : MilestoneEvent({.feature = FeatureNames::DropZone,
                      .runs = "drop-zone",
                      .dialog = "events/DropZone",
                      .atHome = "dropZoneStreak",
                      .inDialog = "dropZonePreviousStreakSeen"}) {}

// --- What the server says

void DropZone::Take(const protos::StartupResponse& told) {
    Take(told.drop_zone_event());
    const protos::PlayerDropZoneData& own = told.player_data().drop_zone();
    told.has_played_elsewhere() ? ReachElsewhere(own.streak(), own.attempt())
                                : Reach(own.streak(), own.attempt());
}

void DropZone::Take(const protos::Match3FinishResponse& answer) {
    if (answer.has_drop_zone_data())
        Reach(answer.drop_zone_data().streak(), answer.drop_zone_data().attempt());
}

Engine::Task<> DropZone::Ask() {
    const Engine::Handle<DropZone> self(*this);
    const auto answer =
        co_await ServerWrapper::Ask(DropZoneRoutes::GetEvent, {}, ServerWrapper::Refusal::IsExpected);
    if (!self || !answer || answer->id() == Run()) co_return;
    Take(*answer);
    BeginAtNothing();
}

void DropZone::Take(const protos::DropZoneEvent& told) {
    std::vector<WaitingPrizes::Milestone> crates;
    for (const protos::DropZoneEventRewardingMilestone& crate : told.rewarding_milestones()) {
        crates.push_back({.total = crate.required_criteria()});
        *crates.back().prize.add_awards() = crate.reward();
    }
    Hold(told, std::move(crates));
}

// --- What home shows

void DropZone::ShowInDialog(int newTotal) {
    firstTime.Set(false);
    MilestoneEvent::ShowInDialog(newTotal);
}

bool DropZone::IsOn() const { return !GlobalManager::Instance().round && MilestoneEvent::IsOn(); }

bool DropZone::IsWorthDialog() const {
    const bool hadCrate = !Milestones().empty() && TotalAtHome() >= Milestones().front().total;
    return HasPrize() || (hadCrate && Total() < TotalAtHome());
}

void DropZone::Report(const WaitingPrizes::Prize& crate) const {
    AnalyticsHandler& analytics = AnalyticsHandler::Instance();
    AnalyticsHandler::Parameters parameters{{"currentStreak", std::to_string(Total())}};
    AnalyticsHandler::GetPrizeParameters(crate.awards, parameters);
    analytics.SendPlayerEvent("WinStreakMilestone", parameters);
    const protos::PlayerAward& award = crate.awards.awards(0);
    analytics.SendInventoryAnalytic(
        "WinStreak", award.has_chest_data() ? std::to_string(award.chest_data().chest_id()) : "");
}

}  // namespace Game
