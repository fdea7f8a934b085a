#include "game/events/arcade/CoinSpawnDropRates.h"

#include <utility>

namespace Game {

CoinType CoinSpawnDropRates::ChooseCoinType(float draw) const {
    // These also take a draw that equals their rate.
    const std::pair<float, CoinType> first[] = {
        {arcadeTokens, CoinType::ArcadeToken}, {coins, CoinType::GoldenCoin}, {tickets, CoinType::Ticket}};
    for (const auto& [rate, type] : first) {
        if (draw <= rate) return type;
        draw -= rate;
    }
    const std::pair<float, CoinType> others[] = {{darts, CoinType::Dart},
                                                 {waterGuns, CoinType::SquirtGun},
                                                 {mallets, CoinType::Mallet},
                                                 {tornadoes, CoinType::Tornado},
                                                 {preLevelRockets, CoinType::Rocket},
                                                 {preLevelBombs, CoinType::TNT},
                                                 {preLevelColorBombs, CoinType::ColorBomb}};
    for (const auto& [rate, type] : others) {
        if (draw < rate) return type;
        draw -= rate;
    }
    return CoinType::ArcadeToken;
}

}  // namespace Game
