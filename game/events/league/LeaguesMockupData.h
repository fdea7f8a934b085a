#pragma once

#include "protocol/league.pb.h"

namespace Game {

// A league as a server would tell of it, for developers who play without one.
struct LeaguesMockupData {
    // Ends in a minute, unless it has ended. The player is at that place of fifteen.
    static protos::PlayerLeagueData GeneratePlayerLeagueData(protos::LeagueDivision division, int rank,
                                                             protos::LeagueStatus status);
    static protos::LeagueDivisionLeaderboard GenerateLeagueDivisionLeaderboard(
        const protos::PlayerLeagueData& league);
    // The first is 1. Nothing from the seventh on.
    static protos::PlayerAward GetPlayerAwardPerPosition(int position);
    static protos::LeagueResult GetResultByPosition(int position);
    // Of one that has ended, with the next.
    static protos::LeagueAckFinishResponse GenerateResult(const protos::PlayerLeagueData& league);
};

}  // namespace Game
