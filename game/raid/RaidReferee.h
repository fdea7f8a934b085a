#pragma once

#include "engine/core/Result.h"

namespace Game {

// Decides on raids, by the rules on this device or as the game server has said.
class RaidReferee {
public:
    static RaidReferee& Instance();

    // Whether the raid bin is full and its raid waits to be played.
    virtual bool IsDue() const = 0;
    // Empties it and decides the raid, which is the player's at once: see RaidState. An error when what was
    // decided can't be played; then it isn't due any more.
    virtual Engine::Result<> Begin() = 0;

protected:
    ~RaidReferee() = default;
};

}  // namespace Game
