#pragma once

#include "engine/core/Result.h"
#include "engine/scene/Singleton.h"
#include "game/state/Stored.h"

namespace Game {

// The tickets that wait at the headquarters every few hours.
class FreeTickets : public Engine::Singleton<FreeTickets> {
public:
    // They grow with the level, the park, and each section that the player has finished building.
    int Amount() const;

    bool AreReady() const;
    Engine::DateTime ReadyAt() const { return readyAt.Get(); }
    // Nothing before their time. They wait to be shown.
    Engine::Result<> Collect();

private:
    Stored<Engine::DateTime> readyAt{"freeTicketsReadyAt"};
    Stored<int> dailyStreak{"dailyStreakCount", 1};
};

}  // namespace Game
