#include "game/events/popcorn/PopcornParty.h"

#include <algorithm>

#include "game/server/ServerWrapper.h"
#include "game/state/AnalyticsHandler.h"
#include "protocol/match3.pb.h"
#include "protocol/routes/MeterFillRoutes.h"
#include "protocol/startup.pb.h"
#include "rules/Goods.h"

namespace Game {

using Rivoze::Server::Routes::MeterFillRoutes;

namespace {

// In the order of protos::MeterFillEventType.
constexpr PopcornMaker makers[] = {{"Unknown", "meter_fill_event_name", "things/popcorn-machine"},
                                   {"Rockets", "firework", "things/rocket"},
                                   {"Bombs", "tnt", "things/tnt"},
                                   {"ColorBombs", "color_orb", "things/color-orb"},
                                   {"WingedBomb", "winged_bomb_plural", "things/winged-bomb"}};

const PopcornMaker& MakerOf(protos::MeterFillEventType type) {
    return makers[protos::MeterFillEventType_IsValid(type) ? type : protos::METER_FILL_EVENT_TYPE_UNKNOWN];
}

constexpr auto milestoneReport = "MeterFillChallengeMilestone";

}  // namespace

PopcornParty::PopcornParty()
    : MilestoneEvent({.feature = FeatureNames::PopcornParty,
                      .runs = "meter-fill",
                      .dialog = "events/PopcornParty",
                      .atHome = "popcornAtHome",
                      .inDialog = "popcornInDialog"}),
      maker(makers) {}

// --- What the server says

void PopcornParty::Take(const protos::StartupResponse& told) {
    Take(told.meter_fill_event());
    const auto amount = static_cast<int>(told.player_data().meter_fill().current_total_amount());
    told.has_played_elsewhere() ? ReachElsewhere(amount) : Reach(amount);
}

void PopcornParty::Take(const protos::Match3FinishResponse& answer) {
    if (!answer.has_meter_fill_data()) return;
    const bool isFirst = Total() == 0;
    Reach(static_cast<int>(answer.meter_fill_data().current_total_amount()));
    if (isFirst && Total() > 0) ReportFirstProgress();
}

Engine::Task<> PopcornParty::Ask() {
    const Engine::Handle<PopcornParty> self(*this);
    const auto asking =
        ServerWrapper::Ask(MeterFillRoutes::GetActiveEvent, {}, ServerWrapper::Refusal::IsExpected);
    const auto answer = co_await asking;
    if (!self || !answer || answer->id() == Run()) co_return;
    Take(*answer);
    BeginAtNothing();
}

void PopcornParty::Take(const protos::MeterFillEvent& told) {
    maker = &MakerOf(told.type());
    std::vector<WaitingPrizes::Milestone> prizes;
    for (const protos::MeterFillEventMilestone& milestone : told.milestones()) {
        prizes.push_back({.total = static_cast<int>(milestone.total_amount_needed())});
        *prizes.back().prize.mutable_awards() = milestone.rewards();
    }
    Hold(told, std::move(prizes));
}

// --- What home shows

void PopcornParty::ShowInDialog(int newTotal) {
    hasSeen.Set(true);
    MilestoneEvent::ShowInDialog(newTotal);
}

// --- For analytics

void PopcornParty::ReportFirstProgress() const {
    AnalyticsHandler::Parameters parameters{{"meterFillChallengeId", Run()}, {"meterFillType", maker->name}};
    int number = 0, last = 0;
    for (const WaitingPrizes::Milestone& milestone : Milestones()) {
        parameters.Set("milestone_" + std::to_string(++number), std::to_string(milestone.total - last));
        last = milestone.total;
    }
    AnalyticsHandler::Instance().SendPlayerEvent("MeterFillChallengeFirstProgress", parameters);
}

void PopcornParty::Report(const WaitingPrizes::Prize& prize) const {
    AnalyticsHandler& analytics = AnalyticsHandler::Instance();
    AnalyticsHandler::Parameters parameters{{"meterFillChallengeId", prize.run}};
    // A run that has ended keeps its numbers to itself.
    const auto milestone = std::ranges::find(Milestones(), prize.total, &WaitingPrizes::Milestone::total);
    if (prize.run == Run() && milestone != Milestones().end())
        parameters.Set("milestoneId", std::to_string(milestone - Milestones().begin() + 1));
    std::string chestId;
    for (const protos::PlayerAward& award : prize.awards.awards()) {
        if (!award.has_chest_data()) continue;
        chestId = std::to_string(award.chest_data().chest_id());
        ReportChest(award.chest_data(), milestoneReport);
    }
    if (!chestId.empty()) {
        parameters.Set("chestId", chestId);
    } else {
        for (const Gain& gain : prize.contents)
            parameters.Set(std::string(Rules::KindOf(gain.kind).reportKey), std::to_string(gain.amount));
    }
    analytics.SendPlayerEvent(milestoneReport, parameters);
    analytics.SendInventoryAnalytic(milestoneReport, chestId);
}

}  // namespace Game
