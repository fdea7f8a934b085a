#pragma once

#include <string>

#include "game/state/PlayerSingleton.h"

namespace Game {

// How often the player has attacked others.
struct AttackCounter : PlayerSingleton<AttackCounter> {
    Stored<int> attacksPerformed{"attacksPerformed"};
    // What the last blow was aimed at, for analytics: another run of the game may hear how it ended.
    Stored<std::string> lastTarget{"attackLastTarget"};

    void ForgetPlayer() {}
};

}  // namespace Game
