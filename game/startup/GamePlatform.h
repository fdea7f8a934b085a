#pragma once

#include <memory>

#include "platform/local/ServerLauncher.h"

namespace Engine {
class Drive;
}

namespace Vuderaz::Platform {
class VuderazPlatform;
}

namespace Game {

// The platform that the game runs on, from its start to its end. The player is signed in behind their back,
// as soon as there are servers; without any they play on all the same, and nothing is ever sent.
class GamePlatform {
public:
    explicit GamePlatform(std::unique_ptr<Vuderaz::Platform::ServerLauncher> servers = nullptr);
    ~GamePlatform();

    Vuderaz::Platform::VuderazPlatform& Services() const { return *platform; }

    // account: who plays, once that is settled
    void AddTo(Engine::Drive& drive);

private:
    // Starts them again whenever they end before the game does.
    Engine::Task<> KeepServersRunning(Engine::Cancellation ended);
    Engine::Task<> SignIn(Engine::Cancellation ended);

    std::unique_ptr<Vuderaz::Platform::ServerLauncher> servers;
    std::unique_ptr<Vuderaz::Platform::VuderazPlatform> platform;
    Engine::CancellationSource end;
    bool isSigningIn = false;
};

}  // namespace Game
