#pragma once

#include "engine/scene/Singleton.h"
#include "game/state/Stored.h"

namespace Game {

// How often the player has attacked others.
struct AttackCounter : Engine::Singleton<AttackCounter> {
    Stored<int> attacksPerformed{"attacksPerformed"};
};

}  // namespace Game
