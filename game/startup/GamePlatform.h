#pragma once

#include <memory>
#include <optional>

#include "engine/core/Service.h"
#include "engine/data/Json.h"
#include "game/startup/GameEnvironment.h"
#include "game/startup/LocalNotifications.h"
#include "game/startup/MMPHandler.h"
#include "platform/local/ServerLauncher.h"

namespace Engine {
class Commands;
}

namespace Vuderaz::Platform {
class VuderazPlatform;
}

namespace Game {

// The platform that the game runs on, from its start to its end. The player is signed in behind their back,
// as soon as there are servers; without any they play on all the same, and nothing is ever sent.
class GamePlatform : public Engine::Service<GamePlatform> {
public:
    explicit GamePlatform(std::unique_ptr<Vuderaz::Platform::ServerLauncher> servers = nullptr,
                          GameEnvironment environment = {});
    ~GamePlatform();

    Vuderaz::Platform::VuderazPlatform& Services() const { return *platform; }
    const GameEnvironment& Environment() const { return environment; }

    // --- One player goes. The next begins at the title, where all of these lead.

    // The servers forget the player, and then this device does. Where they can't, nothing has happened.
    Engine::Task<Engine::Result<>> DeleteAccount();
    // The player has signed in with another account of theirs: what lies on this device belongs to the one
    // before, but for the settings.
    void ReloadGameAfterAccountRecovery();
    // This device forgets everything, and takes the player as the servers know them. For developers.
    void ResetGame();

    // An address that another player sent.
    void OpenLink(const std::string& address);

    // account: who plays, once that is settled
    // service NAME OPERATION ...: what the platform's services do; `service` lists them
    // server ORDER ...: lets something go wrong there; `server` lists what can
    void AddTo(Engine::Commands& commands);

private:
    Engine::Task<Engine::Json> TellAccount();
    void Build();
    void OpenShop();
    // Nothing of them is left on this device.
    void ForgetPlayer();
    void BeginAnew();
    // Starts them again whenever they end before the game does.
    Engine::Task<> KeepServersRunning(Engine::Cancellation ended);
    Engine::Task<> SignIn(Engine::Cancellation ended);
    void PlayWithServer();

    const GameEnvironment environment;
    std::unique_ptr<Vuderaz::Platform::ServerLauncher> servers;
    std::unique_ptr<Vuderaz::Platform::VuderazPlatform> platform;
    std::optional<LocalNotifications> notifications;
    std::optional<MMPHandler> milestones;
    Engine::CancellationSource end;
    bool isSigningIn = false;
    std::string proofHere;
    // By which the player came; they come by it again whenever the platform is built anew.
    std::string link;
};

}  // namespace Game
