#pragma once

#include <functional>

#include "engine/scene/Singleton.h"
#include "rules/StoreBonus.h"

namespace Game {

// What a purchase brings grows with the player. Whoever shows or gives so many tickets or coins of one asks
// here, so that players get what they have seen.
class StoreBonusManager : public Engine::Singleton<StoreBonusManager> {
public:
    // As it is for this player, now. Other goods stay as many as they are.
    int AmountFor(protos::AwardType award, std::int64_t amount) const;

    // The server's own steps take the place of those that came with the game.
    void UpdateMatch3StoreBonuses(Rules::StoreBonus newSteps) { steps = std::move(newSteps); }

    // What the player's league adds: 0.04 is four in a hundred. Leagues put this here; without it there is
    // none.
    std::function<float()> divisionBonus;

    void WhenCreated() override;

private:
    Rules::StoreBonus steps;
};

}  // namespace Game
