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
    // changes nothing. Its times are those of a server whose clock may be ahead of this device's.
    void SetActiveEvent(const protos::ArcadeMinigameEvent& event, const std::string& board,
                        Engine::TimeSpan serverAhead = {});
    const CoinSpawnDropRates& DropRates() const { return dropRates; }

    bool IsArcadeAvailable() const;
    // Open, and the player has come far enough.
    bool IsArcadeVisible() const;
    // The host has shown it to the player.
    bool IsArcadeOnboarded() const { return IsArcadeVisible() && arcadeOnboardingDone.Get() != 0; }
    std::optional<Engine::DateTime> ActiveMinigameEndDate() const { return endsAt; }
    // In UTC, for trying out the machine without a game server.
    static protos::ArcadeMinigameEvent MockArcadeMinigameEvent();

    // Tokens that were dropped or won.
    void AddArcadeCoins(int add);

    // None before the first visit.
    std::optional<ArcadeBoard> LoadBoard() const;
    void SaveBoard(std::vector<PlacedCoin> coins);

    // What the game server hasn't been told yet.
    struct Untold {
        std::string board;
        int tokens = 0;  // won, less those dropped
    };
    bool HasUntold() const { return hasUntoldBoard.Get() || untoldTokens.Get() != 0; }
    // It is on its way, or nobody wants to know.
    Untold TakeUntold();

    bool enteredArcade = false;  // in this run
    Stored<int> arcadeOnboardingDone{"arcadeOnboardingDone"};
    // How to come back.
    Stored<int> arcadePostOnboardingDone{"arcadePostOnboardingDone"};
    // Tokens dropped since the last shake.
    Stored<int> arcadeShake{"arcadeShake"};
    // 1 while the gates at the table's sides are up.
    Stored<int> arcadeSideBumper{"arcadeSideBumper"};

private:
    std::optional<Engine::DateTime> startsAt, endsAt;
    CoinSpawnDropRates dropRates;
    Stored<std::string> arcadeMetadata{"arcadeMetadata"};
    Stored<bool> hasUntoldBoard{"hasUntoldArcadeBoard"};
    Stored<int> untoldTokens{"untoldArcadeTokens"};
};

}  // namespace Game
