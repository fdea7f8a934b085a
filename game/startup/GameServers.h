#pragma once

#include <chrono>
#include <memory>

#include "game/platform/GamePlatform.h"

namespace Game {

// The servers that the game plays with, from its start to its end. The player is signed in behind their back,
// as soon as there are any; without them they play on all the same, and nothing is ever sent.
class GameServers {
public:
    explicit GameServers(std::unique_ptr<Vuderaz::Platform::ServerLauncher> launcher = nullptr,
                         GameEnvironment environment = {});
    ~GameServers() { end.Cancel(); }

    // account: who plays, once that is settled
    // connect PROVIDER: signs in with an account that the player has elsewhere
    // server ORDER ...: lets something go wrong there; `server` lists what can
    // Besides them all that the platform has.
    void AddTo(Engine::Commands& commands);

private:
    Engine::Task<Engine::Json> TellAccount();
    // Starts them again whenever they end before the game does.
    Engine::Task<> KeepRunning(Engine::Cancellation ended);
    // For whoever can't go on without them: there is no pause before that start.
    Engine::Task<> UntilStarted();
    Engine::Task<> SignIn(Engine::Cancellation ended);
    void PlayWithServer();

    // The platform still has to tell them how the game ended.
    std::unique_ptr<Vuderaz::Platform::ServerLauncher> servers;
    GamePlatform platform;
    Engine::CancellationSource end;
    bool isSigningIn = false;
    // The last start, or once they have ended the next one, and when that is due.
    Engine::Completion<> started;
    std::chrono::nanoseconds startAt{};
};

}  // namespace Game
