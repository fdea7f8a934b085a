#pragma once

#include "game/match3/level/PieceKinds.h"
#include "game/state/Stored.h"

namespace protos {
enum AwardType : int;
}

namespace Game {
struct PlayerData;
}

namespace Rivoze::Source::Match3 {

// What is said of a booster around the board, and where the player's are counted.
struct BoosterInfo {
    const char* nameKey;
    const char* descriptionKey;
    const char* sprite;
    const char* feature;  // that opens it
    protos::AwardType award;
    Game::Stored<int> Game::PlayerData::*stored;

    static const BoosterInfo& Of(BoosterType type);
};

}  // namespace Rivoze::Source::Match3
