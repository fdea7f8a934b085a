#pragma once

#include "engine/async/Task.h"
#include "engine/scene/Singleton.h"
#include "game/state/Stored.h"

namespace protos {
class HourlyBonus;
}

namespace Game {

// The tickets that wait at the ticket office every few hours.
class FreeTickets : public Engine::Singleton<FreeTickets> {
public:
    // --- What makes them up

    // It grows with the level.
    int FromOffice() const;
    // Each section that the player has finished building adds its own.
    int FromSections() const;
    // Whoever comes on several days in a row gets more from the office.
    int Days() const;
    int DaysPercentage() const;
    int FromDays() const { return FromOffice() * DaysPercentage() / 100; }
    int Amount() const;

    // --- Fetching them

    bool AreReady() const;
    Engine::DateTime ReadyAt() const { return readyAt.Get(); }
    // Nothing before their time. They wait to be shown.
    Engine::Task<Engine::Result<>> Collect();
    // What the server knows of earlier ones.
    void Take(const protos::HourlyBonus& told);

private:
    bool isUnderWay = false;
    Stored<Engine::DateTime> readyAt{"freeTicketsReadyAt"};
    Stored<Engine::DateTime> collectedAt{"freeTicketsCollectedAt"};
    Stored<int> dailyStreak{"dailyStreakCount", 1};
};

}  // namespace Game
