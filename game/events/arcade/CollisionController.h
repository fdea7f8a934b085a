#pragma once

#include <vector>

#include "game/events/arcade/CoinPusherController.h"
#include "game/events/arcade/CoinSideStopperController.h"
#include "game/events/arcade/CoinSpawnController.h"

namespace Game {

// So much of one kind.
struct ArcadePrize {
    CoinType type;
    int amount;
};

// The machine's referee: what a token sets off, and who gets what falls off the table. Whatever happens is
// the player's, and stored with the board, in the same frame.
class CollisionController : public Engine::Component {
public:
    static auto Fields() {
        using Self = CollisionController;
        return Engine::Members<&Self::space, &Self::spawnController, &Self::pusherController,
                               &Self::sideStopperController, &Self::won, &Self::lost>();
    }

    static constexpr int shakeCounterMax = 25;

    // A token falls from the slot, if the player has one.
    void DropCoin(float x);
    // Once so many tokens were dropped that the meter is full.
    bool CanShake() const;
    void ShakeBoard();
    // 1, 2, 3 and 1 again.
    void ToggleSpeed() { space->pace = space->pace % 3 + 1; }
    int Speed() const { return space->pace; }
    void Freeze() { space->pace = 0; }
    // What lies on it, and still moves there, is the same on the next visit.
    void SaveToExit();

    // By this visit, without tokens, in the order in which each kind came first.
    const std::vector<ArcadePrize>& PrizesAvailable() const { return prizesAvailable; }
    const CoinSpawnController& Coins() const { return *spawnController; }

    Engine::Event<const CoinController&> dropped;
    // It has come down on something so hard that one hears it.
    Engine::Event<const CoinController&> clattered;
    // It is the player's already.
    Engine::Event<const CoinController&> coinWon;
    Engine::Event<const CoinController&> coinLost;
    // The last token was dropped a while ago, and has brought no other.
    Engine::Event<> tokensSpent;

    void FirstFrame() override;
    void LateInFrame() override;

private:
    struct Volume {
        static auto Fields() { return Engine::Members<&Volume::from, &Volume::to>(); }
        bool Holds(Engine::Vec3 place) const;
        Engine::Vec3 from, to;
    };

    void CheckFallen();
    // All of it: nothing may be sent or stored between what a piece pays and a board without it.
    void Save();
    void Win(const CoinController& coin);
    Engine::Routine ShouldTriggerExit();

    Engine::Handle<Engine::PhysicsSpace> space;
    Engine::Handle<CoinSpawnController> spawnController;
    Engine::Handle<CoinPusherController> pusherController;
    Engine::Handle<CoinSideStopperController> sideStopperController;
    // Where a piece belongs to the player, and where to nobody.
    Volume won;
    std::vector<Volume> lost;

    std::vector<ArcadePrize> prizesAvailable;
    Engine::RoutineHandle countdown;
};

}  // namespace Game
