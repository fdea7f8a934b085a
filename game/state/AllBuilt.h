#pragma once

#include "game/state/GlobalManager.h"
#include "rules/AllBuilt.h"

namespace Game {

inline bool HasBuiltAll() {
    const GlobalManager& game = GlobalManager::Instance();
    return Rules::IsAllBuilt(game.playerData.parkLevel.Get(), game.rules.parks);
}

}  // namespace Game
