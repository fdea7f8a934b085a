#include "backend/game/Contest.h"
#include "protocol/end_of_content.pb.h"
#include "protocol/primitives.pb.h"
#include "protocol/routes/EndOfContentRoutes.h"
#include "protocol/routes/LeaderboardRoutes.h"
#include "rules/AllBuilt.h"
#include "rules/events/TournamentInfo.h"

namespace Backend::Routes {
namespace {

using Rivoze::Server::Routes::EndOfContentRoutes;
using Rivoze::Server::Routes::LeaderboardRoutes;
using Rules::TournamentInfo;

constexpr LiveEvent tournaments{"tournament", "tournament"};

Contest GroupsOf(const TournamentInfo& info) { return {"tournament", 50, info.pointsOfAWin}; }

struct TournamentSeat : ContestSeat {
    static constexpr auto table = "tournamentSeats";
};

struct Contender : Attendance {
    static constexpr auto table = "tournaments";
    static auto Fields() {
        return Attendance::Fields() + Engine::Members<&Contender::rounds, &Contender::bestBot>();
    }

    int rounds = 0;  // that were won
    // How strong bots are stays as it was when the player entered, as their place and its prize hang on it.
    // Who did so before bets counted has this.
    int bestBot = 1850;
};

// A player's tournament as it stands. One that has ended stays until they have fetched their prize.
struct Tournament {
    const TournamentInfo& info;
    const protos::EndOfContentTournament& content;
    const Contender& contender;
    TournamentSeat own;

    std::vector<Contestant> Ranking(const Turn& turn) const {
        return GroupsOf(info).Rank(turn, own, contender.bestBot);
    }
    // After the last level of its list the first one follows.
    int Level() const { return content.levels(contender.rounds % content.levels_size()); }
    protos::EndOfContentPrize PrizeOf(int rank) const {
        for (const protos::EndOfContentPrize& prize : content.prizes()) {
            if (rank <= prize.min_ranking()) return prize;
        }
        return {};
    }
};

std::optional<Tournament> Find(Turn& turn) {
    const Contender& contender = turn.Own<Contender>();
    const auto* info = tournaments.Find<TournamentInfo>(turn);
    if (!info || contender.number < 0) return {};
    const auto kind = static_cast<std::size_t>(tournaments.RunOf(turn, contender).content);
    Tournament tournament{*info, info->tournaments[kind % info->tournaments.size()], contender, {}};
    const auto seat = GroupsOf(*info).Find<TournamentSeat>(turn, contender.number, 0);
    if (!seat) return {};
    tournament.own = *seat;
    return tournament;
}

void TakeSeat(Turn& turn) {
    const auto* info = tournaments.Find<TournamentInfo>(turn);
    if (!info) return;
    Contender& contender = turn.Own<Contender>();
    contender.bestBot = info->bestBot;
    GroupsOf(*info).Join<TournamentSeat>(turn, contender.number, 0);
}

// Whoever still has something to build plays on level by level.
void Enter(Turn& turn) {
    Contender& contender = turn.Own<Contender>();
    if (!Rules::IsAllBuilt(turn.player.park, turn.rules.parks)) {
        contender = {};
        return;
    }
    tournaments.Enter(turn, contender);
    TakeSeat(turn);
}

void CreateMore(Turn& turn) {
    tournaments.BeginAnother(turn, turn.Own<Contender>());
    TakeSeat(turn);
}

// Whether the player has won something that they haven't fetched.
bool HasPrizes(const Turn& turn, const Tournament& tournament) {
    return tournament.own.points > 0 && !tournament.contender.IsPaid() &&
           tournaments.HasEnded(turn, tournament.contender);
}

// Into the present week. Who has won something in the last one fetches it first.
void GoOn(Turn& turn) {
    if (!tournaments.IsNew(turn, turn.Own<Contender>())) return;
    const auto last = Find(turn);
    if (!last || !HasPrizes(turn, *last)) Enter(turn);
}

protos::PlayerEndOfContentData DescribePlayer(Turn& turn, const Tournament& tournament) {
    protos::PlayerEndOfContentData player;
    const int rank = RankOf(turn.player.id, tournament.Ranking(turn));
    player.set_match_level(tournament.contender.rounds);
    player.set_points(tournament.own.points);
    player.set_ranking(rank);
    if (HasPrizes(turn, tournament)) {
        *player.mutable_pending_prizes() = tournament.PrizeOf(rank).prizes();
        GrowPrizes(tournament.contender, player);
    }
    return player;
}

// One without a tournament says that the player is in none.
protos::EndOfContentData EnterAndDescribe(Turn& turn) {
    GoOn(turn);
    protos::EndOfContentData data;
    const auto tournament = Find(turn);
    if (!tournament) return data;
    protos::EndOfContentTournament& told = *data.mutable_tournament();
    told = tournament->content;
    told.set_tournament_id(tournaments.NameOf(tournament->contender));
    told.set_leaderboard_id(told.tournament_id());
    told.set_takes_bets(true);
    tournaments.TellTimes(turn, tournament->contender, told);
    GrowPrizes(tournament->contender, told);
    *data.mutable_player_data() = DescribePlayer(turn, *tournament);
    return data;
}

// The game has given itself the prizes of this tournament. Some tell so weeks later, when the player has long
// gone on with another device: those of the next one still wait for them.
protos::EndOfContentData GoOnAfterPrizes(Turn& turn, const protos::SingleString& id) {
    Contender& contender = turn.Own<Contender>();
    const bool isMeant = id.value().empty() || id.value() == tournaments.NameOf(contender);
    if (isMeant && Find(turn) && !tournaments.IsOn(turn, contender)) {
        if (tournaments.HasEnded(turn, contender)) contender.paid = contender.number;
        // A developer may have ended it before its time.
        tournaments.IsNew(turn, contender) ? Enter(turn) : CreateMore(turn);
    }
    return EnterAndDescribe(turn);
}

Engine::Result<protos::Leaderboard> DescribeRanking(Turn& turn, const protos::SingleString& id) {
    const auto tournament = Find(turn);
    if (!tournament || tournaments.NameOf(tournament->contender) != id.value())
        return Engine::MakeError("The player competes elsewhere");
    protos::Leaderboard board;
    for (const Contestant& one : tournament->Ranking(turn)) {
        const int rank = board.entries_size() + 1;
        *board.add_entries() = Describe(turn, one, rank);
        if (one.id == turn.player.id) *board.mutable_player_entry() = *board.entries().rbegin();
    }
    return board;
}

int ChooseLevel(Turn& turn) {
    const auto tournament = Find(turn);
    return tournament ? tournament->Level() : 0;
}

void Hear(Turn& turn, Deed deed, int /*count*/) {
    if (deed == Deed::AccountDeleted) return Contest::Leave<TournamentSeat>(turn);
    if (deed != Deed::LevelWon || !tournaments.IsOn(turn, turn.Own<Contender>())) return;
    auto tournament = Find(turn);
    if (!tournament) return;
    ++turn.Own<Contender>().rounds;
    Change(tournament->own.points, tournament->info.pointsOfAWin * turn.player.bet);
    turn.world.memory.All<TournamentSeat>().Save(tournament->own);
}

void TellAtStart(Turn& turn, protos::StartupResponse& response) {
    protos::EndOfContentData data = EnterAndDescribe(turn);
    if (data.has_tournament()) *response.mutable_player_data()->mutable_end_of_content() = std::move(data);
}

// The last level leads into it, or the last stage.
void TellAfterLevel(Turn& turn, protos::Match3FinishResponse& response) {
    if (const auto tournament = Find(turn)) {
        *response.mutable_end_of_content_data() = DescribePlayer(turn, *tournament);
    } else if (protos::EndOfContentData data = EnterAndDescribe(turn); data.has_tournament()) {
        *response.mutable_end_of_content() = std::move(data);
    }
}

// --- For developers

void EndInSeconds(Turn& turn, const protos::SingleInt64& seconds) {
    tournaments.EndIn(turn, turn.Own<Contender>(), seconds.value());
}

}  // namespace

// Whoever has won all levels and built all parks competes with others in rounds, week after week.
Feature Tournament() {
    return {.routes = {{EndOfContentRoutes::Get, EnterAndDescribe},
                       {EndOfContentRoutes::CollectReward, GoOnAfterPrizes},
                       {LeaderboardRoutes::Get, DescribeRanking}},
            .tellAtStart = TellAtStart,
            .hear = Hear,
            .tellAfterLevel = TellAfterLevel,
            .chooseLevel = ChooseLevel,
            .forDevelopers = {{EndOfContentRoutes::EndCurrentTournamentInSeconds, EndInSeconds},
                              {EndOfContentRoutes::CreateMoreTournaments, CreateMore}},
            .remembers = {Memory::Of<Contender>, Memory::Of<TournamentSeat>}};
}

}  // namespace Backend::Routes
