#pragma once

#include <vector>

#include "engine/data/Members.h"
#include "protocol/treasure_hunt.pb.h"

namespace Rules {

// What the treasure hunt brings: the file "treasure-hunt" of LiveEvents.
struct TreasureHuntInfo {
    // How far each deed lets the player's boat sail.
    struct Points {
        static auto Fields() { return Engine::Members<&Points::win, &Points::hit, &Points::raid>(); }
        int win = 0, hit = 0, raid = 0;
    };

    static auto Fields() {
        using Self = TreasureHuntInfo;
        return Engine::Members<&Self::points, Engine::As("best_bot", &Self::bestBot), &Self::events>();
    }
    void Check() const;

    Points points;
    int bestBot = 0;  // where the best one ends
    std::vector<protos::TreasureHuntEvent> events;
};

}  // namespace Rules
