#pragma once

#include <string>

#include "engine/core/DateTime.h"
#include "engine/core/OrderedMap.h"
#include "game/events/arcade/CoinType.h"

namespace Game {

// Counts what happens during one visit to the arcade, and reports it.
class ArcadeAnalytics {
public:
    void EnterArcade();
    void ExitArcade();

    void CoinDropped(CoinType type) { ++prizeDrop[std::string(NameForCoinType(type))]; }
    void CoinWon(CoinType type) { ++prizeWon[std::string(NameForCoinType(type))]; }
    void UsedShake() { ++shakeCount; }

private:
    Engine::DateTime timeEnter;
    int shakeCount = 0;
    // Pieces by their names, in the order in which each came first.
    Engine::OrderedMap<std::string, int> prizeDrop, prizeWon;
};

}  // namespace Game
