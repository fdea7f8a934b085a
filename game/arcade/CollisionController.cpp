#include "game/arcade/CollisionController.h"

#include <algorithm>

#include "engine/core/Random.h"
#include "game/arcade/ArcadeManager.h"
#include "game/sound/Sfx.h"
#include "game/state/GlobalManager.h"

namespace Game {

namespace {

constexpr float gatesMove = 0.2f;  // the chance with each token

Stored<int>& Tokens() { return GlobalManager::Instance().playerData.arcadeCoins; }

}  // namespace

void CollisionController::FirstFrame() {
    ArcadeManager& arcade = ArcadeManager::Instance();
    auto board = arcade.LoadBoard();
    if (!board) {
        board = spawnController->DefaultBoard();
        arcade.arcadeSideBumper.Set(board->bumperStatus);
    }
    spawnController->LoadBoard(*board);
    pusherController->BeginBehind(spawnController->ActiveCoins());
    sideStopperController->ResetStopper(arcade.arcadeSideBumper.Get() == 1);

    const Engine::Handle<CollisionController> self(*this);
    space->stepped.Subscribe(self, [this] { CheckFallen(); });
    sideStopperController->moved.Subscribe(self, [this, &arcade](bool raised) {
        arcade.arcadeSideBumper.Set(raised ? 1 : 0);
        hasChanged = true;
    });
}

void CollisionController::DropCoin(float x) {
    if (Tokens().Get() < 1 || space->pace == 0) return;
    Engine::Random& dice = Engine::Randoms::Current().play;
    ArcadeManager& arcade = ArcadeManager::Instance();
    const CoinController& coin =
        spawnController->SpawnCoin(arcade.DropRates().ChooseCoinType(dice.Float()), x);
    Tokens().Add(-1);
    arcade.arcadeShake.Add(1);
    hasChanged = true;
    if (dice.Float() < gatesMove) {
        const bool raise = arcade.arcadeSideBumper.Get() != 1;
        PlaySFX(raise ? "sfx_coin_dozer_side_gate_close" : "sfx_coin_dozer_side_gate_open");
        sideStopperController->ToggleSideStopper(raise);
    }
    countdown.Stop();
    countdown = Start(ShouldTriggerExit());
    dropped(coin);
}

Engine::Routine CollisionController::ShouldTriggerExit() {
    co_await Engine::Seconds(6);
    if (Tokens().Get() == 0) tokensSpent();
}

bool CollisionController::CanShake() const {
    return ArcadeManager::Instance().arcadeShake.Get() >= shakeCounterMax;
}

void CollisionController::ShakeBoard() {
    if (!CanShake()) return;
    ArcadeManager::Instance().arcadeShake.Set(0);
    spawnController->ShakeCoins();
    hasChanged = true;
    shaken();
}

bool CollisionController::Volume::Holds(Engine::Vec3 place) const {
    return place.x >= from.x && place.x <= to.x && place.y >= from.y && place.y <= to.y &&
           place.z >= from.z && place.z <= to.z;
}

void CollisionController::CheckFallen() {
    const std::vector<CoinController*> coins = spawnController->ActiveCoins();
    for (CoinController* coin : coins) {
        const bool isWon = won.Holds(coin->Place());
        if (!isWon && std::ranges::none_of(lost, [&](const Volume& at) { return at.Holds(coin->Place()); }))
            continue;
        if (isWon) Win(*coin);
        hasChanged = true;
        (isWon ? coinWon : coinLost)(*coin);
        spawnController->DestroyCoin(*coin);
    }
}

void CollisionController::Win(const CoinController& coin) {
    if (coin.coinType == CoinType::ArcadeToken) return Tokens().Add(1);
    GlobalManager::Instance().rewardsManager.AddRewardDelta(ConvertCoinIntoAward(coin.coinType), coin.amount);
    const auto sameKind = std::ranges::find(prizesAvailable, coin.coinType, &ArcadePrize::type);
    if (sameKind == prizesAvailable.end()) {
        prizesAvailable.push_back({coin.coinType, coin.amount});
    } else {
        sameKind->amount += coin.amount;
    }
}

void CollisionController::LateInFrame() {
    if (std::exchange(hasChanged, false))
        ArcadeManager::Instance().SaveBoard(spawnController->SerializeBoard());
}

}  // namespace Game
