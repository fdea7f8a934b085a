#pragma once

#include <memory>
#include <optional>

#include "game/startup/LocalNotifications.h"
#include "platform/core/PlatformEnvironment.h"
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
    using Environment = Vuderaz::Platform::PlatformEnvironment;
    explicit GamePlatform(std::unique_ptr<Vuderaz::Platform::ServerLauncher> servers = nullptr,
                          Environment environment = Environment::Production);
    ~GamePlatform();

    Vuderaz::Platform::VuderazPlatform& Services() const { return *platform; }

    // An address that another player sent.
    void OpenLink(const std::string& address);

    // account: who plays, once that is settled
    // service NAME OPERATION ...: what the platform's services do; `service` lists them
    // server ORDER ...: lets something go wrong there; `server` lists what can
    void AddTo(Engine::Drive& drive);

private:
    // Starts them again whenever they end before the game does.
    Engine::Task<> KeepServersRunning(Engine::Cancellation ended);
    Engine::Task<> SignIn(Engine::Cancellation ended);
    void PlayWithServer();

    std::unique_ptr<Vuderaz::Platform::ServerLauncher> servers;
    std::unique_ptr<Vuderaz::Platform::VuderazPlatform> platform;
    std::optional<LocalNotifications> notifications;
    Engine::CancellationSource end;
    bool isSigningIn = false;
};

}  // namespace Game
