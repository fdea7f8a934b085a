#include "backend/game/LiveEvent.h"
#include "protocol/battle_pass.pb.h"
#include "protocol/primitives.pb.h"
#include "protocol/routes/BattlePassRoutes.h"
#include "rules/AllBuilt.h"
#include "rules/events/SeasonPassInfo.h"

namespace Backend::Routes {
namespace {

using Rivoze::Server::Routes::BattlePassRoutes;

constexpr LiveEvent seasonPass{"season-pass", "battle_pass"};

// The player's season as it was told to them, and how far they are in it.
struct Season : Attendance {
    static constexpr auto table = "seasons";
    static auto Fields() {
        return Attendance::Fields() + Engine::Members<&Season::pass, &Season::last, &Season::lastNumber>();
    }

    protos::BattlePass pass;
    // How far they were in the one before. They come back to it where a clock was ahead, or is behind.
    protos::PlayerBattlePass last;
    int lastNumber = -1;
};

constexpr auto product = "season_pass";

// Each is good for the season in which it was bought.
bool HasPass(const Turn& turn, const Season& season) {
    const Player who{turn.player.tenant, turn.player.id};
    const Rules::EventRun run = seasonPass.RunOf(turn, season);
    return turn.world.orders.CountOf(who, product, run.beginsAt) >
           turn.world.orders.CountOf(who, product, run.endsAt);
}

enum class Lane { Free, Pass };

const protos::PlayerAward& PrizeOf(const protos::BattlePassMilestone& milestone, Lane lane) {
    return lane == Lane::Free ? milestone.free_lane_reward() : milestone.premium_lane_reward();
}

// Marks the prize as claimed. False when there is none for the player.
bool Claim(Turn& turn, Season& season, int place, Lane lane) {
    const protos::BattlePassDetails& details = season.pass.details();
    protos::PlayerBattlePass& player = *season.pass.mutable_player_data();
    if (place < 0 || place >= details.milestones_size()) return false;
    if (player.points() < details.milestones(place).required_criteria()) return false;
    protos::PlayerBattlePassMilestoneStatus& status = *player.mutable_milestones(place);
    if (lane == Lane::Free) {
        if (status.is_free_lane_claimed()) return false;
        status.set_is_free_lane_claimed(true);
    } else {
        if (status.is_premium_lane_claimed() || !HasPass(turn, season)) return false;
        status.set_is_premium_lane_claimed(true);
    }
    return true;
}

// With prizes as large as the player was told when they entered.
protos::BattlePassDetails DescribePrizes(const Turn& turn, const Season& season,
                                         const Rules::SeasonPassInfo& info) {
    const auto number = static_cast<std::size_t>(seasonPass.RunOf(turn, season).content);
    protos::BattlePassDetails details = info.seasons[number % info.seasons.size()];
    seasonPass.Announce(turn, season, details);
    return details;
}

// Once nothing is left to build, nobody sells coins: the prizes hold tickets in their place.
void ForgoCoins(const Turn& turn, Season& season) {
    if (season.coinsOfAWin == 0 || !Rules::IsAllBuilt(turn.player.park, turn.rules.parks)) return;
    const auto* info = seasonPass.Find<Rules::SeasonPassInfo>(turn);
    if (!info) return;
    season.coinsOfAWin = 0;
    protos::BattlePassDetails details = DescribePrizes(turn, season, *info);
    // A season keeps the milestones with which it began.
    if (details.milestones_size() == season.pass.details().milestones_size())
        *season.pass.mutable_details() = std::move(details);
}

// What the player has reached and never claimed. A season to which they will come back keeps it for them.
void ClaimLeftOvers(Turn& turn, Season& season) {
    if (turn.now < seasonPass.RunOf(turn, season).beginsAt) return;
    for (int place = 0; place < season.pass.details().milestones_size(); ++place) {
        for (const Lane lane : {Lane::Free, Lane::Pass}) {
            if (Claim(turn, season, place, lane))
                *season.pass.add_auto_claimed_rewards() =
                    PrizeOf(season.pass.details().milestones(place), lane);
        }
    }
}

enum class Which { Present, Next };
void Enter(Turn& turn, Season& season, Which which = Which::Present) {
    const auto* info = seasonPass.Find<Rules::SeasonPassInfo>(turn);
    if (!info) return;
    ClaimLeftOvers(turn, season);
    Season left = season;
    which == Which::Present ? seasonPass.Enter(turn, season) : seasonPass.BeginAnother(turn, season);
    *season.pass.mutable_details() = DescribePrizes(turn, season, *info);
    protos::PlayerBattlePass& player = *season.pass.mutable_player_data();
    if (which == Which::Present && season.number == left.lastNumber) player = std::move(left.last);
    while (player.milestones_size() < season.pass.details().milestones_size()) player.add_milestones();
    // What is left over goes along.
    *season.pass.mutable_auto_claimed_rewards() = std::move(*left.pass.mutable_auto_claimed_rewards());
    season.last = std::move(*left.pass.mutable_player_data());
    season.lastNumber = left.number;
}

protos::BattlePass EnterAndDescribe(Turn& turn) {
    Season& season = turn.Own<Season>();
    ForgoCoins(turn, season);
    if (seasonPass.IsNew(turn, season)) Enter(turn, season);
    protos::BattlePass told = season.pass;
    if (told.has_details()) told.mutable_player_data()->set_is_premium(HasPass(turn, season));
    return told;
}

void TellAtStart(Turn& turn, protos::StartupResponse& response) {
    protos::BattlePass told = EnterAndDescribe(turn);
    if (told.has_details()) *response.mutable_battle_pass_event() = std::move(told);
}

void Hear(Turn& turn, Deed deed, int /*count*/) {
    Season& season = turn.Own<Season>();
    if (HasHeardAll(turn, deed)) season.pass.clear_auto_claimed_rewards();
    const auto* info = seasonPass.Find<Rules::SeasonPassInfo>(turn);
    if (deed != Deed::LevelWon || !info || !seasonPass.IsOn(turn, season)) return;
    protos::PlayerBattlePass& player = *season.pass.mutable_player_data();
    player.set_points(player.points() + info->pointsOfAWin);
}

void TellAfterLevel(Turn& turn, protos::Match3FinishResponse& response) {
    response.set_new_battle_pass_points(turn.Own<Season>().pass.player_data().points());
}

// The game gives itself the same when it hears of it.
Engine::Result<protos::PlayerAward> Collect(Turn& turn,
                                            const protos::BattlePassCollectMilestoneRequest& wanted) {
    Season& season = turn.Own<Season>();
    const Lane lane = wanted.is_premium() ? Lane::Pass : Lane::Free;
    if (!Claim(turn, season, wanted.milestone_index(), lane))
        return Engine::MakeError("There is no such prize for the player");
    const protos::PlayerAward& prize =
        PrizeOf(season.pass.details().milestones(wanted.milestone_index()), lane);
    turn.Give(prize);
    return prize;
}

void RaiseTickets(Turn& turn, Rules::TicketBonuses& bonuses) {
    const Season& season = turn.Own<Season>();
    const auto* info = seasonPass.Find<Rules::SeasonPassInfo>(turn);
    if (info && seasonPass.IsOn(turn, season) && HasPass(turn, season))
        bonuses.pass = info->TicketPercentage();
}

// --- For developers

void Buy(Turn& turn) {
    const std::string payment = "developer-" + std::to_string(turn.now.UnixMilliseconds());
    turn.world.orders.Note({turn.player.tenant, turn.player.id},
                           {.id = payment, .product = product, .isClaimed = true});
}

void SetPoints(Turn& turn, const protos::SingleInt32& points) {
    turn.Own<Season>().pass.mutable_player_data()->set_points(std::max(0, points.value()));
}

// As far as the season has such milestones. A pass that was bought stays so.
void SetState(Turn& turn, const protos::PlayerBattlePass& wanted) {
    Season& season = turn.Own<Season>();
    protos::PlayerBattlePass& player = *season.pass.mutable_player_data();
    player.set_points(std::max<std::int64_t>(0, wanted.points()));
    for (int i = 0; i < player.milestones_size(); ++i)
        *player.mutable_milestones(i) =
            i < wanted.milestones_size() ? wanted.milestones(i) : protos::PlayerBattlePassMilestoneStatus();
    if (wanted.is_premium()) Buy(turn);
}

void EndInSeconds(Turn& turn, const protos::SingleInt64& seconds) {
    Season& season = turn.Own<Season>();
    seasonPass.EndIn(turn, season, seconds.value());
    *season.pass.mutable_details()->mutable_end_time_utc() =
        Protocol::ToTimestamp(seasonPass.RunOf(turn, season).endsAt);
}

void BeginNext(Turn& turn) { Enter(turn, turn.Own<Season>(), Which::Next); }

}  // namespace

// Won levels lead from prize to prize, a whole season long. Whoever has bought the pass finds two each time.
Feature SeasonPass() {
    return {.routes = {{BattlePassRoutes::Get, EnterAndDescribe}, {BattlePassRoutes::Claim, Collect}},
            .tellAtStart = TellAtStart,
            .hear = Hear,
            .tellAfterLevel = TellAfterLevel,
            .raiseTickets = RaiseTickets,
            .forDevelopers = {{BattlePassRoutes::SetPoints, SetPoints},
                              {BattlePassRoutes::SetState, SetState},
                              {BattlePassRoutes::Buy, Buy},
                              {BattlePassRoutes::EndInSeconds, EndInSeconds},
                              {BattlePassRoutes::CreateMore, BeginNext}},
            .remembers = {Memory::Of<Season>}};
}

}  // namespace Backend::Routes
