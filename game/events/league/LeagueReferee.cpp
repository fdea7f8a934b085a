#include "game/events/league/LeagueReferee.h"

#include "game/events/league/LeaguesManager.h"
#include "game/events/league/LeaguesMockupData.h"
#include "game/server/ClaimDesk.h"
#include "game/server/PrizeDesk.h"
#include "game/server/Referee.h"
#include "game/server/ServerWrapper.h"
#include "protocol/routes/LeagueRoutes.h"

namespace Game {

namespace {

using Rivoze::Server::Routes::LeagueRoutes;

// Only developers get into a league here: see the command "league".
class MadeUp final : public LeagueReferee {
public:
    Engine::Task<Engine::Result<protos::PlayerLeagueData>> FindLeague() override {
        co_return LeaguesManager::Instance().PlayerLeagueData();
    }
    Engine::Task<Engine::Result<protos::LeagueDivisionLeaderboard>> FindRanking() override {
        co_return LeaguesMockupData::GenerateLeagueDivisionLeaderboard(
            LeaguesManager::Instance().PlayerLeagueData());
    }
    Engine::Task<> SeeResult() override {
        LeaguesManager& leagues = LeaguesManager::Instance();
        const protos::PlayerAwards prize =
            leagues.GoOn(LeaguesMockupData::GenerateResult(leagues.PlayerLeagueData()));
        PrizeDesk::HandOut(prize, GainName::New(), Counts::OnceShown);
        co_return;
    }
};

class ByServer final : public LeagueReferee {
public:
    Engine::Task<Engine::Result<protos::PlayerLeagueData>> FindLeague() override {
        return ServerWrapper::Ask(LeagueRoutes::Get, {}, ServerWrapper::Refusal::IsExpected);
    }
    Engine::Task<Engine::Result<protos::LeagueDivisionLeaderboard>> FindRanking() override {
        return ServerWrapper::Ask(LeagueRoutes::GetDivisionLeaderboard, {},
                                  ServerWrapper::Refusal::IsExpected);
    }
    Engine::Task<> SeeResult() override { (void)co_await ClaimDesk::Claim(LeagueRoutes::AckResult, {}); }
};

}  // namespace

LeagueReferee& LeagueReferee::Instance() {
    static MadeUp madeUp;
    static ByServer byServer;
    return Referee::Choose<LeagueReferee>(madeUp, byServer);
}

}  // namespace Game
