#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/Math.h"
#include "engine/data/Members.h"
#include "game/events/arcade/CoinType.h"

namespace Game {

// A piece as it lies on the table.
struct PlacedCoin {
    static auto Fields() {
        using Self = PlacedCoin;
        return Engine::Members<&Self::positionX, &Self::positionY, &Self::positionZ, &Self::rotationW,
                               &Self::rotationX, &Self::rotationY, &Self::rotationZ, &Self::coinType,
                               &Self::amount>();
    }

    float positionX = 0, positionY = 0, positionZ = 0;
    float rotationW = 1, rotationX = 0, rotationY = 0, rotationZ = 0;
    CoinType coinType = CoinType::GoldenCoin;
    int amount = 0;  // what it pays

    Engine::Vec3 Position() const { return {positionX, positionY, positionZ}; }
    Engine::Quaternion Rotation() const { return {rotationX, rotationY, rotationZ, rotationW}; }
};

// The table as the player has left it, in the letters in which it is stored and sent.
struct ArcadeBoard {
    static auto Fields() {
        using Self = ArcadeBoard;
        return Engine::Members<&Self::board, &Self::shakeLevel, &Self::bumperStatus>();
    }

    std::vector<PlacedCoin> board;
    int shakeLevel = 0;    // tokens dropped since the last shake
    int bumperStatus = 0;  // 1 while the gates at the sides are up

    std::string Write() const;
    // None for an empty text, and for one that makes no sense.
    static std::optional<ArcadeBoard> Read(const std::string& text);
};

}  // namespace Game
