#include "game/events/league/LeaguesManager.h"

#include <cmath>
#include <nlohmann/json.hpp>

#include "game/events/league/LeagueReferee.h"
#include "game/park/tickets/FreeTickets.h"
#include "game/server/ClaimDesk.h"
#include "game/server/GameInitializer.h"
#include "game/server/Prizes.h"
#include "game/state/AnalyticsHandler.h"
#include "game/state/GlobalManager.h"
#include "game/state/LeaguesDivisionsData.h"
#include "game/state/StoredRecord.h"
#include "protocol/EnumNames.h"
#include "protocol/MessageData.h"
#include "protocol/match3.pb.h"
#include "protocol/routes/LeagueRoutes.h"
#include "protocol/startup.pb.h"
#include "rules/Goods.h"

namespace Game {

template struct StoredText<LeagueOutcome>;

namespace {

constexpr auto featureTrigger = "WeeklyLeagues";

}  // namespace

void LeaguesManager::WhenCreated() {
    Singleton::WhenCreated();
    // Those in a section's chest count on the server.
    GlobalManager::Instance().rewardsManager.onFeatureReward[protos::AWARD_LEAGUE_POINTS].Subscribe(
        Engine::Handle<LeaguesManager>(this), [this](int) { Ask(); });
    FreeTickets::Instance().raise.Subscribe(Engine::Handle<LeaguesManager>(this), [](TicketBonuses& bonuses) {
        bonuses.league = static_cast<int>(std::lround(100 * LeaguesDivisionsData::Instance().HourlyBonus()));
    });
}

protos::LeagueStatus LeaguesManager::Status() const {
    const bool hasEnded = data.status() == protos::LEAGUE_STATUS_ONGOING && !IsOn();
    return hasEnded ? protos::LEAGUE_STATUS_CALCULATING_RESULTS : data.status();
}

void LeaguesManager::ForgetPlayer() {
    Forget();
    data.Clear();
    leaderboard.Clear();
    isLeaderboardFinal = false;
}

// --- What the server says

void LeaguesManager::Listen() {
    // It flies home once it has been shown.
    ClaimDesk::HandOutAnswers(Rivoze::Server::Routes::LeagueRoutes::AckResult,
                              [this](const auto& answer) -> ClaimDesk::Prizes {
                                  return {{.awards = GoOn(answer), .counts = Counts::OnceShown}};
                              });
    GameInitializer::Instance().WhenConfigured("league/LeagueInfo", [](const Engine::Json& config) {
        LeaguesDivisionsData::Instance().UpdateDivisions(config.at("divisions"));
    });
}

void LeaguesManager::Take(const protos::StartupResponse& told) {
    SetPlayerLeagueData(told.player_data().league());
}

void LeaguesManager::Take(const protos::Match3FinishResponse& answer) {
    if (!answer.league_data().league_id().empty()) SetPlayerLeagueData(answer.league_data());
}

Engine::Task<> LeaguesManager::Ask() {
    const Engine::Handle<LeaguesManager> self(*this);
    const auto answer = co_await LeagueReferee::Instance().FindLeague();
    if (self && answer) SetPlayerLeagueData(*answer);
}

void LeaguesManager::SetPlayerLeagueData(const protos::PlayerLeagueData& told) {
    const bool isRankingKnown = isLeaderboardFinal && told.league_id() == data.league_id() &&
                                told.status() == protos::LEAGUE_STATUS_FINISHED;
    data = told;
    Hold(data.league_id(), Protocol::ToDateTime(data.end_time_utc()),
         Protocol::ToDateTime(data.start_time_utc()));
    LeaguesDivisionsData::Instance().SetOwn(data.division());
    isLeaderboardFinal = false;
    // The results are due all the time: a quick player would begin a level that counts for no league.
    if (isRankingKnown) return SetLeagueDivisionLeaderboardData(leaderboard);
    if (data.status() == protos::LEAGUE_STATUS_FINISHED) UpdateLeagueLeaderboard();
}

Engine::Task<> LeaguesManager::UpdateLeagueLeaderboard() {
    const Engine::Handle<LeaguesManager> self(*this);
    const auto answer = co_await LeagueReferee::Instance().FindRanking();
    if (self && answer) SetLeagueDivisionLeaderboardData(*answer);
}

void LeaguesManager::SetLeagueDivisionLeaderboardData(const protos::LeagueDivisionLeaderboard& told) {
    leaderboard = told;
    if (const auto& own = leaderboard.player_entry(); leaderboard.has_player_entry()) {
        data.set_score(own.leaderboard_entry().score());
        data.set_rank(own.leaderboard_entry().rank());
        data.set_result(own.result());
    }
    isLeaderboardFinal = data.status() == protos::LEAGUE_STATUS_FINISHED;
    onLeagueDivisionLeaderboardUpdated();
}

// --- The end

Engine::Task<> LeaguesManager::AckLeagueResult() { return LeagueReferee::Instance().SeeResult(); }

protos::PlayerAwards LeaguesManager::GoOn(const protos::LeagueAckFinishResponse& answer) {
    const protos::PlayerAward& reward = answer.collected_reward();
    const protos::PlayerLeagueData& next = answer.new_player_data();
    protos::PlayerAwards prize;
    if (reward.quantity() > 0) *prize.add_awards() = reward;
    SendLeagueFinishAnalytic(reward, next.division());
    const auto& ladder = LeaguesDivisionsData::Instance();
    const Division* const from =
        answer.final_result() == protos::LEAGUE_RESULT_PROMOTED  ? ladder.GetPreviousDivision(next.division())
        : answer.final_result() == protos::LEAGUE_RESULT_DEMOTED ? ladder.GetNextDivision(next.division())
                                                                 : nullptr;
    outcome.Set({answer.final_result(), from ? from->id : next.division(), next.division(), reward});
    SetPlayerLeagueData(next);
    SetLeagueDivisionLeaderboardData(answer.new_leaderboard());
    SendLeagueStartAnalytic();
    return prize;
}

// --- For analytics

void LeaguesManager::SendLeagueStartAnalytic() const {
    AnalyticsHandler::Instance().SendPlayerEvent("WeeklyLeaguesStart",
                                                 {{"division", Protocol::ShortName(data.division())}});
}

void LeaguesManager::SendLeagueFinishAnalytic(const protos::PlayerAward& reward,
                                              protos::LeagueDivision newDivision) const {
    AnalyticsHandler::Parameters parameters{{"division", Protocol::ShortName(newDivision)},
                                            {"rank", std::to_string(data.rank())}};
    std::string chestId;
    if (reward.has_chest_data()) {
        chestId = std::to_string(reward.chest_data().chest_id());
        parameters.Set("chestId", chestId);
        ReportChest(reward.chest_data(), featureTrigger);
    }
    protos::PlayerAwards prize;
    *prize.add_awards() = reward;
    for (const Gain& gain : ContentsOf(prize)) {
        if (gain.amount > 0)
            parameters.Set(std::string(Rules::KindOf(gain.kind).reportKey), std::to_string(gain.amount));
    }
    AnalyticsHandler::Instance().SendPlayerEvent("WeeklyLeaguesFinish", parameters);
    AnalyticsHandler::Instance().SendInventoryAnalytic(featureTrigger, chestId);
}

}  // namespace Game
