#include "game/events/season/SeasonPass.h"

#include <algorithm>

#include "game/events/WaitingPrizes.h"
#include "game/level/LevelEntryScene.h"
#include "game/park/Park.h"
#include "game/park/tickets/FreeTickets.h"
#include "game/server/ClaimDesk.h"
#include "game/server/ServerWrapper.h"
#include "game/state/AllBuilt.h"
#include "game/state/AnalyticsHandler.h"
#include "protocol/match3.pb.h"
#include "protocol/routes/BattlePassRoutes.h"
#include "protocol/startup.pb.h"
#include "rules/events/EventInfo.h"
#include "rules/events/SeasonPassInfo.h"

namespace Game {

using Rivoze::Server::Routes::BattlePassRoutes;

void SeasonPass::WhenCreated() {
    GlobalManager& game = GlobalManager::Instance();
    game.rewardsManager.onFeatureReward[protos::AWARD_BATTLE_PASS].Subscribe(Engine::Handle(*this),
                                                                             [this](int) { OpenPass(); });
    FreeTickets::Instance().raise.Subscribe(Engine::Handle(*this), [this, &game](TicketBonuses& bonuses) {
        const auto* info = game.rules.events.Find<Rules::SeasonPassInfo>("season-pass");
        if (info && HasPass()) bonuses.pass = info->TicketPercentage();
    });
    // Its gifts hold no coins from then on.
    Park::Instance().movedOn.Subscribe(Engine::Handle(*this), [this] {
        if (IsOn() && HasBuiltAll()) Ask();
    });
    AnalyticsHandler::Instance().ownedElsewhere["currentBattlePassPoints"] = [] {
        return Instance().Points();
    };
}

Engine::Task<> SeasonPass::OpenPass() {
    // One that was paid long ago may arrive only now. It was for another season, whose gifts have come.
    const Engine::Handle<SeasonPass> self(*this);
    const auto answer =
        co_await ServerWrapper::Ask(BattlePassRoutes::Get, {}, ServerWrapper::Refusal::IsExpected);
    if (!self) co_return;
    if (answer && answer->details().id() != Run()) Take(*answer);
    // A season that has begun for the server is about to for this device, whose clock may be a moment behind.
    const bool isOpen = answer ? answer->player_data().is_premium() : IsOn();
    told.mutable_player_data()->set_is_premium(isOpen);
    if (!isOpen) co_return;
    opened();
    AnalyticsHandler::Instance().SendPlayerEvent("ActivateBattlePass",
                                                 {{"milestone", std::to_string(PlaceOf(Points()).reached)},
                                                  {"currentBattlePassPoints", std::to_string(Points())},
                                                  {"location", foundAt}});
    // The game may still be about to begin.
    auto* const scene = dynamic_cast<Rivoze::Source::Match3::LevelEntryScene*>(BaseScene::CurrentScene.Get());
    if (scene) scene->OpenDialog("events/SeasonPassUnlocked");
}

void SeasonPass::ForgetPlayer() {
    Forget();
    told.Clear();
    foundAt = "Store";
}

// --- What the server says

void SeasonPass::Listen() {
    ClaimDesk::HandOutAnswers(BattlePassRoutes::Claim, [](const protos::PlayerAward& gift) {
        ClaimDesk::Prizes prizes(1);
        *prizes[0].awards.add_awards() = gift;
        return prizes;
    });
}

void SeasonPass::Take(const protos::StartupResponse& answer) { Take(answer.battle_pass_event()); }

void SeasonPass::Take(protos::BattlePass answer) {
    told = std::move(answer);
    // Of milestones that it says nothing of, nothing was claimed.
    while (told.player_data().milestones_size() < Milestones().size())
        told.mutable_player_data()->add_milestones();
    Hold(told.details());
    if (told.auto_claimed_rewards().empty()) return;
    protos::PlayerAwards leftOver;
    *leftOver.mutable_awards() = told.auto_claimed_rewards();
    WaitingPrizes::Instance().AddOnce(Run(), leftOver);
}

void SeasonPass::Take(const protos::Match3FinishResponse& answer) {
    if (answer.new_battle_pass_points() == 0 || Run().empty()) return;
    const int before = PlaceOf(Points()).reached;
    told.mutable_player_data()->set_points(answer.new_battle_pass_points());
    const int now = PlaceOf(Points()).reached;
    if (now > before)
        AnalyticsHandler::Instance().SendPlayerEvent("BattlePassMilestone",
                                                     {{"milestone", std::to_string(now)},
                                                      {"PremiumTrail", HasPass() ? "True" : "False"},
                                                      {"currentBattlePassPoints", std::to_string(Points())}});
}

Engine::Task<> SeasonPass::Ask() {
    // What was claimed must get there first: the server would offer it once more.
    const auto isClaiming = [] { return ServerWrapper::Instance().IsAnswerDue(BattlePassRoutes::Claim); };
    if (isClaiming()) co_return;
    const Engine::Handle<SeasonPass> self(*this);
    const auto answer =
        co_await ServerWrapper::Ask(BattlePassRoutes::Get, {}, ServerWrapper::Refusal::IsExpected);
    if (self && answer && !isClaiming()) Take(*answer);
}

// --- Where the player stands

SeasonPass::Place SeasonPass::PlaceOf(int points) const {
    Place place;
    std::int64_t last = 0;
    for (const protos::BattlePassMilestone& milestone : Milestones()) {
        const std::int64_t goal = milestone.required_criteria();
        if (goal > last) place.length = static_cast<int>(goal - last);
        place.done = std::min(place.length, static_cast<int>(points - last));
        if (points < goal) break;
        last = goal;
        ++place.reached;
    }
    return place;
}

const protos::PlayerAward& SeasonPass::PrizeOf(int milestone, Lane lane) const {
    const protos::BattlePassMilestone& wanted = MilestoneAt(milestone);
    return lane == Lane::Free ? wanted.free_lane_reward() : wanted.premium_lane_reward();
}

const protos::BattlePassMilestone& SeasonPass::MilestoneAt(int place) const {
    return place < Milestones().size() ? Milestones()[place]
                                       : protos::BattlePassMilestone::default_instance();
}

SeasonPass::Gift SeasonPass::StateOf(int milestone, Lane lane) const {
    if (milestone >= Milestones().size()) return Gift::Locked;
    const protos::PlayerBattlePassMilestoneStatus& status = told.player_data().milestones(milestone);
    const bool isFree = lane == Lane::Free;
    if (isFree ? status.is_free_lane_claimed() : status.is_premium_lane_claimed()) return Gift::Collected;
    const bool isReached = Points() >= MilestoneAt(milestone).required_criteria();
    return isReached && (isFree || HasPass()) ? Gift::Waiting : Gift::Locked;
}

bool SeasonPass::IsComplete() const {
    return HasPass() && std::ranges::all_of(told.player_data().milestones(), [](const auto& status) {
               return status.is_free_lane_claimed() && status.is_premium_lane_claimed();
           });
}

int SeasonPass::Count() const {
    int count = 0;
    const int seen = PlaceOf(atHome.In(Run())).reached;
    for (int milestone = 0; milestone < seen; ++milestone) {
        for (const Lane lane : {Lane::Free, Lane::Pass}) count += StateOf(milestone, lane) == Gift::Waiting;
    }
    return count;
}

bool SeasonPass::HasNews() const { return !atHome.IsOf(Run()) && !inDialog.IsOf(Run()); }

void SeasonPass::ShowInDialog() {
    hasSeen.Set(true);
    inDialog.Set(Run(), Points());
    ShowAtHome();
}

// --- Gifts

Engine::Task<Engine::Result<protos::PlayerAward>> SeasonPass::Collect(int milestone, Lane lane) {
    // Once the season is over, the server would take it from the next one. All that is left comes by itself.
    if (!IsOn() || StateOf(milestone, lane) != Gift::Waiting)
        co_return Engine::MakeError("No gift waits there");
    // It can't be asked for twice.
    Mark(milestone, lane, true);
    protos::BattlePassCollectMilestoneRequest request;
    request.set_milestone_index(milestone);
    request.set_is_premium(lane == Lane::Pass);
    const Engine::Handle<SeasonPass> self(*this);
    const auto prize = co_await ClaimDesk::Claim(BattlePassRoutes::Claim, request);
    if (self && prize) Report(milestone, lane, *prize);
    // It waits again.
    if (self && !prize) Mark(milestone, lane, false);
    co_return prize;
}

void SeasonPass::Mark(int milestone, Lane lane, bool isClaimed) {
    // Another season may have begun meanwhile.
    if (milestone >= told.player_data().milestones_size()) return;
    auto& status = *told.mutable_player_data()->mutable_milestones(milestone);
    lane == Lane::Free ? status.set_is_free_lane_claimed(isClaimed)
                       : status.set_is_premium_lane_claimed(isClaimed);
}

void SeasonPass::Report(int milestone, Lane lane, const protos::PlayerAward& prize) const {
    AnalyticsHandler& analytics = AnalyticsHandler::Instance();
    AnalyticsHandler::Parameters parameters{
        {"sessionNumber", std::to_string(GlobalManager::Instance().sessionNumber)},
        {"milestone", std::to_string(milestone)},
        {"PremiumTrail", lane == Lane::Pass ? "True" : "False"},
        {"currentBattlePassPoints", std::to_string(Points())}};
    AnalyticsHandler::GetPrizeParameters(prize, parameters);
    analytics.SendPlayerEvent("BattlePassClaim", parameters);
    analytics.SendInventoryAnalytic("BattlePass");
}

}  // namespace Game
