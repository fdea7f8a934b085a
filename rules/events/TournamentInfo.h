#pragma once

#include <vector>

#include "engine/data/Members.h"
#include "protocol/end_of_content.pb.h"

namespace Rules {

// What whoever has won all levels plays: the file "tournament" of LiveEvents.
struct TournamentInfo {
    static auto Fields() {
        using Self = TournamentInfo;
        return Engine::Members<Engine::As("points_of_a_win", &Self::pointsOfAWin),
                               Engine::As("best_bot", &Self::bestBot), &Self::tournaments>();
    }
    void Check() const;

    int pointsOfAWin = 0;  // without a bet
    int bestBot = 0;       // the points of the one who comes in first among them
    std::vector<protos::EndOfContentTournament> tournaments;
};

}  // namespace Rules
