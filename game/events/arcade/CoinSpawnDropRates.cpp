#include "game/events/arcade/CoinSpawnDropRates.h"

#include <utility>

namespace Game {

CoinType CoinSpawnDropRates::ChooseCoinType(float draw) const {
    if (draw <= arcadeTokens) return CoinType::ArcadeToken;
    draw -= arcadeTokens;
    const std::pair<float, CoinType> inTurn[] = {{coins, CoinType::GoldenCoin},
                                                 {tickets, CoinType::Ticket},
                                                 {darts, CoinType::Dart},
                                                 {waterGuns, CoinType::SquirtGun},
                                                 {mallets, CoinType::Mallet},
                                                 {tornadoes, CoinType::Tornado},
                                                 {preLevelRockets, CoinType::Rocket},
                                                 {preLevelBombs, CoinType::TNT},
                                                 {preLevelColorBombs, CoinType::ColorBomb}};
    for (const auto& [rate, type] : inTurn) {
        if (draw < rate) return type;
        draw -= rate;
    }
    return CoinType::ArcadeToken;
}

}  // namespace Game
