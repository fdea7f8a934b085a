#include <cmath>

#include "backend/game/Contest.h"
#include "protocol/league.pb.h"
#include "protocol/primitives.pb.h"
#include "protocol/routes/LeagueRoutes.h"
#include "rules/events/LeagueInfo.h"

namespace Backend::Routes {
namespace {

using Rivoze::Server::Routes::LeagueRoutes;
using Rules::LeagueInfo;

constexpr LiveEvent leagues{"league", "league"};

struct LeagueSeat : ContestSeat {
    static constexpr auto table = "leagueSeats";
};

// In which league the player is. Their points lie at their seat.
struct LeagueMember : Attendance {
    static constexpr auto table = "leagues";
    static auto Fields() { return Attendance::Fields() + Engine::Members<&LeagueMember::division>(); }

    int division = protos::LEAGUE_DIVISION_BEGINNER;
};

Contest GroupsOf(const LeagueInfo::Division& division) { return {"league", division.maxPlayers}; }

// A player's league as it stands. One that has ended stays until they have seen how.
struct League {
    const LeagueInfo& info;
    const LeagueInfo::Division& division;
    const LeagueMember& member;
    LeagueSeat own;
    // They are in the present week already, as a clock was wrong for a while.
    bool hasGoneOn = false;

    std::vector<Contestant> Ranking(const Turn& turn) const {
        return GroupsOf(division).Rank(turn, own, division.bestBot);
    }
    int Rank(const Turn& turn) const { return RankOf(own.player, Ranking(turn)); }
    // What comes of it for the player. A week leads up or down once, and nobody falls out of the present one.
    protos::LeagueResult ResultOf(int rank) const {
        const protos::LeagueResult result = division.ResultOf(rank);
        const bool stays = member.IsPaid() || (hasGoneOn && result == protos::LEAGUE_RESULT_DEMOTED);
        return stays ? protos::LEAGUE_RESULT_STAYED : result;
    }
};

std::optional<League> Find(Turn& turn) {
    const LeagueMember& member = turn.Own<LeagueMember>();
    const auto* info = leagues.Find<LeagueInfo>(turn);
    if (!info || member.number < 0) return {};
    const LeagueInfo::Division& division = info->Find(member.division);
    const auto seatIn = [&](int week) {
        return GroupsOf(division).Find<LeagueSeat>(turn, week, division.name);
    };
    const auto seat = seatIn(member.number);
    if (!seat) return {};
    const int present = turn.rules.events.calendar.NowOrNext("league", turn.now).number;
    return League{*info, division, member, *seat, member.number < present && seatIn(present)};
}

void Enter(Turn& turn, const LeagueInfo::Division& division) {
    LeagueMember& member = turn.Own<LeagueMember>();
    leagues.Enter(turn, member);
    member.division = division.name;
    GroupsOf(division).Join<LeagueSeat>(turn, member.number, member.division);
}

// Into the present week. Who has earned something in the last one sees first what has come of it.
void GoOn(Turn& turn) {
    const auto* info = leagues.Find<LeagueInfo>(turn);
    const LeagueMember& member = turn.Own<LeagueMember>();
    if (!info || !leagues.IsNew(turn, member)) return;
    const auto last = Find(turn);
    if (!last || last->own.points == 0 || member.IsPaid() || !leagues.HasEnded(turn, member))
        Enter(turn, info->Find(member.division));
}

// One without an id says that the player is in no league.
protos::PlayerLeagueData Describe(Turn& turn) {
    protos::PlayerLeagueData data;
    const auto league = Find(turn);
    if (!league) return data;
    const int rank = league->Rank(turn);
    data.set_league_id(leagues.NameOf(league->member));
    data.set_division(league->division.name);
    data.set_score(league->own.points);
    data.set_rank(rank);
    data.set_result(league->ResultOf(rank));
    leagues.TellTimes(turn, league->member, data);
    data.set_status(leagues.HasEnded(turn, league->member) ? protos::LEAGUE_STATUS_FINISHED
                                                           : protos::LEAGUE_STATUS_ONGOING);
    return data;
}

protos::PlayerLeagueData EnterAndDescribe(Turn& turn) {
    GoOn(turn);
    return Describe(turn);
}

protos::LeagueDivisionLeaderboard DescribeRanking(Turn& turn) {
    protos::LeagueDivisionLeaderboard board;
    const auto league = Find(turn);
    if (!league) return board;
    for (const Contestant& one : league->Ranking(turn)) {
        const int rank = board.entries_size() + 1;
        protos::LeagueDivisionLeaderboardEntry& place = *board.add_entries();
        *place.mutable_leaderboard_entry() = Describe(turn, one, rank);
        *place.mutable_reward() = league->division.RewardOf(rank);
        place.set_result(league->division.ResultOf(rank));
        if (one.id != turn.player.id) continue;
        if (league->member.IsPaid()) place.clear_reward();
        *board.mutable_player_entry() = place;
        board.mutable_player_entry()->set_result(league->ResultOf(rank));
    }
    GrowPrizes(league->member, board);
    return board;
}

// The player has seen how their league has ended, gets the prize, and goes on in the next one.
Engine::Result<protos::LeagueAckFinishResponse> Acknowledge(Turn& turn) {
    const auto league = Find(turn);
    if (!league || !leagues.HasEnded(turn, league->member)) return Engine::MakeError("No league has ended");
    const int rank = league->Rank(turn);
    protos::LeagueAckFinishResponse response;
    response.set_final_result(league->ResultOf(rank));
    protos::PlayerAward& reward = *response.mutable_collected_reward();
    if (!league->member.IsPaid() && response.final_result() != protos::LEAGUE_RESULT_DEMOTED)
        reward = league->division.RewardOf(rank);
    GrowPrizes(league->member, reward);
    turn.Give(reward);
    turn.Own<LeagueMember>().paid = league->member.number;
    Enter(turn, league->info.After(league->division, response.final_result()));
    *response.mutable_new_player_data() = Describe(turn);
    *response.mutable_new_leaderboard() = DescribeRanking(turn);
    return response;
}

void Hear(Turn& turn, Deed deed, int count) {
    if (deed == Deed::AccountDeleted) return Contest::Leave<LeagueSeat>(turn);
    const auto* info = leagues.Find<LeagueInfo>(turn);
    if (!info) return;
    const int points = deed == Deed::LevelWon            ? info->points.win
                       : deed == Deed::RivalHit          ? info->points.hit
                       : deed == Deed::Raided            ? info->points.raid
                       : deed == Deed::LeaguePointsFound ? 1
                                                         : 0;
    if (points == 0 || !leagues.IsOn(turn, turn.Own<LeagueMember>())) return;
    if (auto league = Find(turn)) {
        Change(league->own.points, std::int64_t{points} * count);
        turn.world.memory.All<LeagueSeat>().Save(league->own);
    }
}

void TellAtStart(Turn& turn, protos::StartupResponse& response) {
    *response.mutable_player_data()->mutable_league() = EnterAndDescribe(turn);
}

void TellAfterLevel(Turn& turn, protos::Match3FinishResponse& response) {
    *response.mutable_league_data() = Describe(turn);
}

void RaiseTickets(Turn& turn, Rules::TicketBonuses& bonuses) {
    if (const auto league = Find(turn))
        bonuses.league = static_cast<int>(std::lround(100 * league->division.hourlyBonusMultiplier));
}

// --- For developers

void SetScore(Turn& turn, const protos::SingleInt64& score) {
    auto league = Find(turn);
    if (!league) return;
    league->own.points = Within32Bits(score.value());
    turn.world.memory.All<LeagueSeat>().Save(league->own);
}

// The player's league was that of last week all along, and is over.
void End(Turn& turn) {
    auto league = Find(turn);
    if (!league || !leagues.IsOn(turn, league->member)) return;
    RecordTable<LeagueSeat>& all = turn.world.memory.All<LeagueSeat>();
    all.Remove("WHERE tenant = ? AND number = ? AND player = ?",
               {league->own.tenant, league->own.number, league->own.player});
    LeagueMember& member = turn.Own<LeagueMember>();
    league->own.number = --member.number;
    // It has a result of its own, though another one ended like this before.
    member.paid = -1;
    all.Save(league->own);
}

}  // namespace

// Small groups of players compete for a week. The best rise to a higher division, the last ones fall.
Feature Leagues() {
    return {.routes = {{LeagueRoutes::Get, EnterAndDescribe},
                       {LeagueRoutes::GetDivisionLeaderboard, DescribeRanking},
                       {LeagueRoutes::AckResult, Acknowledge}},
            .tellAtStart = TellAtStart,
            .hear = Hear,
            .tellAfterLevel = TellAfterLevel,
            .raiseTickets = RaiseTickets,
            .forDevelopers = {{LeagueRoutes::Cycle, End}, {LeagueRoutes::SetScore, SetScore}},
            .remembers = {Memory::Of<LeagueMember>, Memory::Of<LeagueSeat>}};
}

}  // namespace Backend::Routes
