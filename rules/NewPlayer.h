#pragma once

#include "engine/data/Members.h"

namespace Rules {

// What somebody begins with.
struct NewPlayer {
    static auto Fields() {
        return Engine::Members<&NewPlayer::tickets, &NewPlayer::coinGrant, &NewPlayer::boosters>();
    }
    void Check() const;

    int tickets = 0;
    int coinGrant = 0;  // that the introduction hands over
    int boosters = 0;   // of each kind
};

}  // namespace Rules
