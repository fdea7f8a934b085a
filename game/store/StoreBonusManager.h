#pragma once

#include "engine/scene/Singleton.h"
#include "rules/StoreBonus.h"

namespace Game {

// What a purchase brings grows with the player's levels, and with their league. Whoever shows or gives so
// many tickets or coins of one asks here, so that players get what they have seen.
class StoreBonusManager : public Engine::Singleton<StoreBonusManager> {
public:
    // From now on the server's own steps take the place of those that came with the game.
    static void Listen();

    // As it is for this player, now; or in the league that they were in when they were shown it, if that
    // brought more. Other goods stay as many as they are.
    int AmountFor(protos::AwardType award, std::int64_t amount, float leagueBonusShown = 0) const;

    void WhenCreated() override;

private:
    Rules::StoreBonus steps;
};

}  // namespace Game
