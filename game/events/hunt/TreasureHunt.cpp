#include "game/events/hunt/TreasureHunt.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "game/server/GameInitializer.h"
#include "game/server/ServerWrapper.h"
#include "game/state/AnalyticsHandler.h"
#include "protocol/routes/TreasureHuntRoutes.h"

namespace Game {

using Rivoze::Server::Routes::TreasureHuntRoutes;

namespace {

constexpr auto islandReport = "TreasureHuntMilestone";

int Today() {
    return static_cast<int>(Engine::Clock::Current().UtcNow().UnixSeconds() /
                            std::chrono::seconds(std::chrono::days(1)).count());
}

}  // namespace

TreasureHunt::TreasureHunt()
    : MilestoneEvent({.feature = FeatureNames::TreasureHunt,
                      .runs = "treasure-hunt",
                      .dialog = "events/TreasureHunt",
                      .atHome = "treasureHuntAtHome",
                      .inDialog = "treasureHuntInDialog"}) {}

void TreasureHunt::ForgetPlayer() {
    ForgetAll();
    others.clear();
    found.clear();
}

// --- What the server says

void TreasureHunt::Listen() {
    ClaimDesk::HandOutAnswers(TreasureHuntRoutes::Claim, [this](const auto& answer) { return Find(answer); });
}

Engine::Task<> TreasureHunt::Ask() {
    const Engine::Handle<TreasureHunt> self(*this);
    const auto answer =
        co_await ServerWrapper::Ask(TreasureHuntRoutes::Get, {}, ServerWrapper::Refusal::IsExpected);
    if (!self || !answer) co_return;
    Take(*answer);
    const bool isAsking = ServerWrapper::Instance().IsAnswerDue(TreasureHuntRoutes::Claim);
    if (!answer->player_data().is_claimed() && !Run().empty() && !isAsking)
        ClaimDesk::Claim(TreasureHuntRoutes::Claim, {});
}

void TreasureHunt::Take(const protos::TreasureHunt& told) {
    std::vector<WaitingPrizes::Milestone> islands;
    for (const protos::Milestone& island : told.details().rewarding_milestones()) {
        islands.push_back({.total = island.required_criteria()});
        *islands.back().prize.add_awards() = island.reward();
    }
    Hold(told.details(), std::move(islands));
    Count(told.player_data().total_score());
    const auto& sailing = told.player_data().participantplayers();
    others.assign(sailing.begin(), sailing.end());
}

ClaimDesk::Prizes TreasureHunt::Find(const protos::TreasureHuntCollectResponse& answer) {
    Take(answer.treasure_hunt());
    // They are those of the islands that were reached last.
    const auto reached = std::ranges::count_if(
        Milestones(), [&](const WaitingPrizes::Milestone& island) { return island.total <= Total(); });
    auto island = reached - answer.rewards_size();
    ClaimDesk::Prizes treasures;
    for (const protos::PlayerAward& treasure : answer.rewards()) {
        WaitingPrizes::Prize prize{.run = Run()};
        GainName name = GainName::New();
        if (island >= 0) {
            prize.total = Milestones()[island].total;
            name = GainName(prize.run + '-' + std::to_string(prize.total));
        }
        ++island;
        *prize.awards.add_awards() = treasure;
        prize.contents = ContentsOf(prize.awards);
        treasures.push_back({.awards = prize.awards, .name = name, .counts = Counts::OnceShown});
        found.push_back(std::move(prize));
    }
    return treasures;
}

// --- What home shows

bool TreasureHunt::HasNews() const { return lastSeen.Get() != Today(); }

std::optional<WaitingPrizes::Prize> TreasureHunt::CollectPrize() {
    if (found.empty()) return {};
    WaitingPrizes::Prize next = std::move(found.front());
    found.pop_front();
    hasFound.Set(true);
    Report(next);
    return next;
}

void TreasureHunt::ShowInDialog(int newTotal) {
    lastSeen.Set(Today());
    MilestoneEvent::ShowInDialog(newTotal);
}

void TreasureHunt::Report(const WaitingPrizes::Prize& treasure) const {
    AnalyticsHandler& analytics = AnalyticsHandler::Instance();
    AnalyticsHandler::Parameters parameters{{"treasureHuntId", treasure.run},
                                            {"score", std::to_string(treasure.total)}};
    AnalyticsHandler::GetPrizeParameters(treasure.awards, parameters);
    analytics.SendPlayerEvent(islandReport, parameters);
    const protos::PlayerAward& award = treasure.awards.awards(0);
    if (award.has_chest_data()) ReportChest(award.chest_data(), islandReport);
    analytics.SendInventoryAnalytic(
        islandReport, award.has_chest_data() ? std::to_string(award.chest_data().chest_id()) : "");
}

}  // namespace Game
