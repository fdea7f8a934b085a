#pragma once

#include <vector>

#include "engine/data/Members.h"
#include "protocol/battle_pass.pb.h"

namespace Rules {

// What the season pass brings: the file "season-pass" of LiveEvents.
struct SeasonPassInfo {
    static auto Fields() {
        using Self = SeasonPassInfo;
        return Engine::Members<Engine::As("points_of_a_win", &Self::pointsOfAWin),
                               Engine::As("battle_pass_percentage_bonus", &Self::ticketBonus),
                               &Self::seasons>();
    }
    void Check() const;

    int pointsOfAWin = 0;
    float ticketBonus = 0;  // to what the ticket office gives: 0.05 is a twentieth
    std::vector<protos::BattlePassDetails> seasons;

    int TicketPercentage() const { return static_cast<int>(ticketBonus * 100 + 0.5f); }
};

}  // namespace Rules
