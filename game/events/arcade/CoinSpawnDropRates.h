#pragma once

#include "engine/data/Members.h"
#include "game/events/arcade/CoinType.h"

namespace Game {

// How likely a token is to become each kind of piece as it drops. What they leave uncovered stays a token.
struct CoinSpawnDropRates {
    static auto Fields() {
        using Self = CoinSpawnDropRates;
        return Engine::Members<&Self::arcadeTokens, &Self::coins, &Self::darts, &Self::mallets,
                               &Self::preLevelBombs, &Self::preLevelColorBombs, &Self::preLevelRockets,
                               &Self::tickets, &Self::tornadoes, &Self::waterGuns>();
    }

    float arcadeTokens = 0, coins = 0, darts = 0, mallets = 0, preLevelBombs = 0, preLevelColorBombs = 0,
          preLevelRockets = 0, tickets = 0, tornadoes = 0, waterGuns = 0;

    // By a draw from 0 to 1.
    CoinType ChooseCoinType(float draw) const;
};

}  // namespace Game
