/*
 * Refuses a tournament table with nothing to play or with prizes out of order. A tournament
 * without prizes passes.
 */
#include "rules/events/TournamentInfo.h"

#include "rules/Tables.h"

namespace Rules {

void TournamentInfo::Check() const {
    DataReader::Expect(pointsOfAWin > 0, "points_of_a_win: a round is worth something");
    DataReader::Expect(!tournaments.empty(), "nothing would take place");
    for (const protos::EndOfContentTournament& tournament : tournaments) {
        // Begins anew for each tournament. The first prize must therefore start at rank 1 or
        // later, and no two may share a rank.
        int rank = 0;
        DataReader::Expect(tournament.levels_size() > 0, "there is nothing to play");
        for (const protos::EndOfContentPrize& prize : tournament.prizes()) {
            DataReader::Expect(prize.min_ranking() > rank, "prizes stand in their ranks' order");
            rank = prize.min_ranking();
        }
    }
}

}  // namespace Rules
