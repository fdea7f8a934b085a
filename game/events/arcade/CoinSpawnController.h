#pragma once

#include <string>
#include <vector>

#include "engine/scene/Templates.h"
#include "game/events/arcade/CoinController.h"

namespace Game {

// Makes the pieces on the arcade's table, and knows all that lie there. They stand below its object.
class CoinSpawnController : public Engine::Component {
public:
    static auto Fields() {
        using Self = CoinSpawnController;
        return Engine::Members<&Self::pieces, &Self::defaultBoard, &Self::slot, &Self::across>();
    }

    // With which every player begins.
    ArcadeBoard DefaultBoard() const;
    void LoadBoard(const ArcadeBoard& board);
    std::vector<PlacedCoin> SerializeBoard() const;

    // A token that was dropped at that place of the slot's width has become one of these.
    CoinController& SpawnCoin(CoinType type, float x);
    CoinController& SpawnPiece(const PlacedCoin& placed);
    // It goes with the end of the frame, and is on no board any more.
    void DestroyCoin(CoinController& coin);
    // All of them jump, each as high as it happens.
    void ShakeCoins();

    const std::vector<CoinController*>& ActiveCoins() const { return activeCoins; }
    const CoinController& PieceOf(CoinType type) const { return *pieces.at(static_cast<std::size_t>(type)); }

private:
    std::vector<Engine::Template<CoinController>> pieces;  // in the order of CoinType
    std::string defaultBoard;                              // a file of the content
    Engine::Vec3 slot;                                     // where tokens begin to fall
    float across = 0;                                      // how far to either side of it
    std::vector<CoinController*> activeCoins;
};

}  // namespace Game
