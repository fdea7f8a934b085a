#include "game/events/dropzone/DropZone.h"

#include "game/server/ServerWrapper.h"
#include "game/state/AnalyticsHandler.h"
#include "protocol/match3.pb.h"
#include "protocol/routes/DropZoneRoutes.h"
#include "protocol/startup.pb.h"

namespace Game {

using Rivoze::Server::Routes::DropZoneRoutes;

namespace {

constexpr auto name = "drop-zone";

}  // namespace

// --- What the server says

void DropZone::Take(const protos::StartupResponse& told) {
    Take(told.drop_zone_event());
    Take(told.player_data().drop_zone());
}

void DropZone::Take(const protos::Match3FinishResponse& answer) {
    if (answer.has_drop_zone_data()) Take(answer.drop_zone_data());
}

Engine::Task<> DropZone::Ask() {
    const Engine::Handle<DropZone> self(*this);
    const auto asking = ServerWrapper::Ask(DropZoneRoutes::GetEvent, {});
    const auto answer = co_await asking;
    if (!self || !answer || answer->id() == Run()) co_return;
    Take(*answer);
    streak = 0;
    if (!Run().empty()) WaitingPrizes::Instance().Begin(Run());
}

void DropZone::Take(const protos::DropZoneEvent& told) {
    event = told;
    Hold(told);
}

void DropZone::Take(const protos::PlayerDropZoneData& told) {
    streak = told.streak();
    if (Run().empty()) return;
    std::vector<WaitingPrizes::Milestone> crates;
    for (const protos::DropZoneEventRewardingMilestone& crate : Crates()) {
        crates.push_back({.total = crate.required_criteria()});
        *crates.back().prize.add_awards() = crate.reward();
    }
    WaitingPrizes::Instance().Reach(Run(), streak, crates);
}

// --- What home shows

bool DropZone::IsOn() const {
    const bool isOver = ShownStreak() >= LastCrate() && !HasCrate();
    return LiveEvent::IsOn() && !isOver;
}

void DropZone::ShowStreakInDialog() {
    firstTime.Set(false);
    shownInDialog.Set(Run(), streak);
    ShowStreak();
}

bool DropZone::HasCrate() const { return WaitingPrizes::Instance().Has(name); }

std::optional<WaitingPrizes::Prize> DropZone::OpenCrate() {
    auto crate = WaitingPrizes::Instance().Collect(name);
    if (!crate) return crate;
    AnalyticsHandler& analytics = AnalyticsHandler::Instance();
    AnalyticsHandler::Parameters parameters{{"currentStreak", std::to_string(streak)}};
    AnalyticsHandler::GetPrizeParameters(crate->awards, parameters);
    analytics.SendPlayerEvent("WinStreakMilestone", parameters);
    const protos::PlayerAward& award = crate->awards.awards(0);
    analytics.SendInventoryAnalytic(
        "WinStreak", award.has_chest_data() ? std::to_string(award.chest_data().chest_id()) : "");
    return crate;
}

}  // namespace Game
