#pragma once

#include "game/state/PlayerSingleton.h"

namespace Game {

// How often the player has attacked others.
struct AttackCounter : PlayerSingleton<AttackCounter> {
    Stored<int> attacksPerformed{"attacksPerformed"};

    void ForgetPlayer() {}
};

}  // namespace Game
