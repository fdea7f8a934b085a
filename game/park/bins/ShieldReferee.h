#pragma once

#include "rules/Shields.h"

namespace Game {

// Decides what a full shield bin brings, by the rules on this device or as the game server has said.
class ShieldReferee {
public:
    static ShieldReferee& Instance();

    // Whether the shield bin is full and its award waits to be shown.
    virtual bool IsDue() const = 0;
    // Empties it. The shields are the player's at once, and the coins for those that found no place wait to
    // be collected.
    virtual Rules::ShieldAwardInfo Pay() = 0;

protected:
    ~ShieldReferee() = default;
};

}  // namespace Game
