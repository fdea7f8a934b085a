#pragma once

#include <optional>

#include "game/events/LiveEvent.h"
#include "game/events/arcade/ArcadeBoard.h"
#include "game/events/arcade/CoinSpawnDropRates.h"
#include "game/state/FeatureNames.h"
#include "game/state/GlobalManager.h"
#include "game/state/PlayerSingleton.h"
#include "game/state/Stored.h"

namespace protos {
class ArcadeMinigameEvent;
}

namespace Game {

// When the arcade is open, and how its player has left the table.
class ArcadeManager : public PlayerSingleton<ArcadeManager>, public LiveEvent {
public:
    ArcadeManager() : LiveEvent(FeatureNames::Arcade) {}
    void WhenCreated() override;

    // Leaves the scene there is for the machine.
    static void OpenArcade();

    // The event that runs, none if it has no name, and the board as the server holds it. What can't be read
    // changes nothing.
    void SetActiveEvent(const protos::ArcadeMinigameEvent& event, const std::string& board);
    const CoinSpawnDropRates& DropRates() const { return dropRates; }

    // There is an arcade, be it that the player hasn't come so far yet.
    bool IsArcadeAvailable() const;
    bool IsArcadeVisible() const { return IsArcadeAvailable() && IsOpen(); }
    // The host has shown it to the player.
    bool IsArcadeOnboarded() const { return IsArcadeVisible() && arcadeOnboardingDone.Get() != 0; }

    bool IsOn() const override { return IsArcadeOnboarded(); }
    int Count() const override { return GlobalManager::Instance().playerData.arcadeCoins.Get(); }
    // ArcadeReferee hears it, also before the arcade is open to the player.
    void Listen() override;
    void Take(const protos::StartupResponse&) override {}
    void Take(const protos::Match3FinishResponse&) override {}
    Engine::Task<> Ask() override;

    // For trying out the machine without a game server.
    static protos::ArcadeMinigameEvent MockArcadeMinigameEvent();

    // Tokens that were dropped or won.
    void AddArcadeCoins(int add);

    // None before the first visit.
    std::optional<ArcadeBoard> LoadBoard() const;
    void SaveBoard(std::vector<PlacedCoin> coins);

    // What the game server hasn't been told yet. Whoever takes it tells, or knows that nobody wants to hear
    // it.
    bool HasUntold() const { return hasUntoldBoard.Get() || UntoldTokens() != 0; }
    // The server has forgotten the machine, and knows of so many tokens.
    void TellAll(int knownTokens);
    std::string TakeUntoldBoard();
    // That were won, less those dropped.
    int UntoldTokens() const { return untoldTokens.Get(); }
    int TakeUntoldTokens();
    void ForgetUntold() { TakeUntoldBoard(), TakeUntoldTokens(); }

    bool enteredArcade = false;  // in this run
    // Its button is there before the host presents the machine.
    static constexpr int isPresented = 1, hasButton = 2;
    Stored<int> arcadeOnboardingDone{"arcadeOnboardingDone"};
    // How to come back.
    Stored<int> arcadePostOnboardingDone{"arcadePostOnboardingDone"};
    // Tokens dropped since the last shake.
    Stored<int> arcadeShake{"arcadeShake"};
    // 1 while the gates at the table's sides are up.
    Stored<int> arcadeSideBumper{"arcadeSideBumper"};

    void ForgetPlayer() {
        Forget();
        enteredArcade = false;
    }

private:
    Engine::Task<> TellAtFramesEnd();

    CoinSpawnDropRates dropRates;
    Stored<std::string> arcadeMetadata{"arcadeMetadata"};
    Stored<bool> hasUntoldBoard{"hasUntoldArcadeBoard"};
    Stored<int> untoldTokens{"untoldArcadeTokens"};
};

}  // namespace Game
