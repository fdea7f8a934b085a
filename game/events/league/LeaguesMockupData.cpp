#include "game/events/league/LeaguesMockupData.h"

#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "game/park/profile/Profile.h"
#include "game/state/GlobalManager.h"
#include "game/state/LeaguesDivisionsData.h"
#include "game/state/ProfilePictures.h"
#include "protocol/Timestamps.h"

namespace Game {

namespace {

constexpr int rankingEntriesAmount = 15;
constexpr int pointsOfAPlace = 100;

protos::PublicProfile ProfileOf(int rank, bool isOwn) {
    protos::PublicProfile profile;
    profile.set_player_id(isOwn ? GlobalManager::Instance().playerId : "ID-" + std::to_string(rank));
    profile.set_name(isOwn ? Profile::Instance().name.Get() : "Player " + std::to_string(rank));
    profile.set_avatar(isOwn ? Profile::Instance().PictureName()
                             : ProfilePictures::GetProfileFilePath(rank % 15).value_or(""));
    return profile;
}

}  // namespace

protos::PlayerLeagueData LeaguesMockupData::GeneratePlayerLeagueData(protos::LeagueDivision division,
                                                                     int rank, protos::LeagueStatus status) {
    const Engine::DateTime now = Engine::Clock::Current().UtcNow();
    const bool goesOn = status == protos::LEAGUE_STATUS_ONGOING;
    protos::PlayerLeagueData league;
    league.set_league_id("ID-0");
    league.set_division(division);
    league.set_score(pointsOfAPlace * (rankingEntriesAmount + 1 - rank));
    league.set_rank(rank);
    league.set_result(GetResultByPosition(rank));
    *league.mutable_start_time_utc() = Protocol::ToTimestamp(now);
    *league.mutable_end_time_utc() = Protocol::ToTimestamp(now + std::chrono::minutes(goesOn ? 1 : 0));
    league.set_status(status);
    return league;
}

protos::LeagueDivisionLeaderboard LeaguesMockupData::GenerateLeagueDivisionLeaderboard(
    const protos::PlayerLeagueData& league) {
    protos::LeagueDivisionLeaderboard board;
    for (int rank = 1; rank <= rankingEntriesAmount; ++rank) {
        protos::LeagueDivisionLeaderboardEntry& place = *board.add_entries();
        protos::LeaderboardEntry& entry = *place.mutable_leaderboard_entry();
        *entry.mutable_profile() = ProfileOf(rank, rank == league.rank());
        entry.set_player_id(entry.profile().player_id());
        entry.set_rank(rank);
        entry.set_score(pointsOfAPlace * (rankingEntriesAmount + 1 - rank));
        *place.mutable_reward() = GetPlayerAwardPerPosition(rank);
        place.set_result(GetResultByPosition(rank));
        if (rank == league.rank()) *board.mutable_player_entry() = place;
    }
    return board;
}

protos::PlayerAward LeaguesMockupData::GetPlayerAwardPerPosition(int position) {
    constexpr int last = 6, lastWithChest = 3;
    protos::PlayerAward award;
    if (position > last) return award;
    if (position > lastWithChest) {
        award.set_type(protos::AWARD_TICKETS);
        award.set_quantity(100);
        return award;
    }
    award.set_type(protos::AWARD_CHEST);
    award.set_quantity(1);
    protos::ChestData& chest = *award.mutable_chest_data();
    chest.set_chest_id(1);
    chest.set_type(position == 1   ? protos::CHEST_GRAND_PRIZE
                   : position == 2 ? protos::CHEST_LARGE
                                   : protos::CHEST_MEDIUM);
    for (const auto kind : {protos::AWARD_TICKETS, protos::AWARD_COINS}) {
        protos::PlayerAward& inside = *chest.add_content();
        inside.set_type(kind);
        inside.set_quantity(1'000);
    }
    return award;
}

protos::LeagueResult LeaguesMockupData::GetResultByPosition(int position) {
    constexpr int third = rankingEntriesAmount / 3;
    if (position <= third) return protos::LEAGUE_RESULT_PROMOTED;
    return position <= 2 * third ? protos::LEAGUE_RESULT_STAYED : protos::LEAGUE_RESULT_DEMOTED;
}

protos::LeagueAckFinishResponse LeaguesMockupData::GenerateResult(const protos::PlayerLeagueData& league) {
    const auto& ladder = LeaguesDivisionsData::Instance();
    const Division* next =
        league.result() == protos::LEAGUE_RESULT_PROMOTED  ? ladder.GetNextDivision(league.division())
        : league.result() == protos::LEAGUE_RESULT_DEMOTED ? ladder.GetPreviousDivision(league.division())
                                                           : nullptr;
    protos::LeagueAckFinishResponse result;
    result.set_final_result(league.result());
    *result.mutable_collected_reward() = GetPlayerAwardPerPosition(league.rank());
    *result.mutable_new_player_data() = GeneratePlayerLeagueData(
        next ? next->id : league.division(), rankingEntriesAmount, protos::LEAGUE_STATUS_ONGOING);
    *result.mutable_new_leaderboard() = GenerateLeagueDivisionLeaderboard(result.new_player_data());
    return result;
}

}  // namespace Game
