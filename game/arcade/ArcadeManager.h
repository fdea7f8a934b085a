#pragma once

#include <optional>

#include "engine/core/DateTime.h"
#include "engine/scene/Singleton.h"
#include "game/arcade/ArcadeBoard.h"
#include "game/arcade/CoinSpawnDropRates.h"
#include "game/state/Stored.h"

namespace protos {
class ArcadeMinigameEvent;
}

namespace Game {

// When the arcade is open, and how its player has left the table.
class ArcadeManager : public Engine::Singleton<ArcadeManager> {
public:
    // Leaves the scene there is for the machine.
    static void OpenArcade();

    // The event that runs, none if there is no name, and the board as the server holds it. What can't be read
    // changes nothing.
    void SetActiveEvent(const protos::ArcadeMinigameEvent& event, const std::string& board);
    const CoinSpawnDropRates& DropRates() const { return dropRates; }

    bool IsArcadeAvailable() const;
    // Open, and the player has come far enough.
    bool IsArcadeVisible() const;
    std::optional<Engine::DateTime> ActiveMinigameEndDate() const { return endsAt; }

    // None before the first visit.
    std::optional<ArcadeBoard> LoadBoard() const;
    void SaveBoard(std::vector<PlacedCoin> coins);

    // Tokens dropped since the last shake.
    Stored<int> arcadeShake{"arcadeShake"};
    // 1 while the gates at the table's sides are up.
    Stored<int> arcadeSideBumper{"arcadeSideBumper"};

private:
    std::optional<Engine::DateTime> startsAt, endsAt;
    CoinSpawnDropRates dropRates;
    Stored<std::string> arcadeMetadata{"arcadeMetadata"};
};

}  // namespace Game
