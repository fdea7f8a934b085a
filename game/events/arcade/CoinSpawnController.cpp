#include "game/events/arcade/CoinSpawnController.h"

#include <algorithm>

#include "engine/core/Random.h"
#include "engine/storage/Content.h"

namespace Game {

namespace {

Engine::Random& Dice() { return Engine::Randoms::Current().play; }

}  // namespace

ArcadeBoard CoinSpawnController::DefaultBoard() const {
    return ArcadeBoard::Read(Engine::Content::Current().Text(defaultBoard).value_or(""))
        .value_or(ArcadeBoard());
}

void CoinSpawnController::LoadBoard(const ArcadeBoard& board) {
    for (const PlacedCoin& placed : board.board) SpawnPiece(placed);
}

std::vector<PlacedCoin> CoinSpawnController::SerializeBoard() const {
    std::vector<PlacedCoin> board;
    for (const CoinController* coin : activeCoins) board.push_back(coin->Serialize());
    return board;
}

CoinController& CoinSpawnController::SpawnCoin(CoinType type, float x) {
    const CoinController& piece = PieceOf(type);
    Engine::Vec3 turn = piece.Object().LocalEulerAngles();
    if (piece.turnsAsItDrops) turn.y = Dice().Float(0, 360);
    const Engine::Quaternion rotation = Engine::Quaternion::FromEuler(turn);
    return SpawnPiece({std::clamp(x, slot.x - across, slot.x + across), slot.y, slot.z, rotation.w,
                       rotation.x, rotation.y, rotation.z, type, QuantityOf(type)});
}

CoinController& CoinSpawnController::SpawnPiece(const PlacedCoin& placed) {
    CoinController& coin = pieces.at(static_cast<std::size_t>(placed.coinType)).Make(&Object());
    coin.JumpTo(placed.Position(), placed.Rotation());
    coin.amount = placed.amount;
    activeCoins.push_back(&coin);
    return coin;
}

void CoinSpawnController::DestroyCoin(CoinController& coin) {
    std::erase(activeCoins, &coin);
    coin.Object().Destroy();
}

void CoinSpawnController::ShakeCoins() {
    for (CoinController* coin : activeCoins) coin->Push({0, Dice().Float(0.02f, 0.04f), -0.01f}, slot);
}

}  // namespace Game
