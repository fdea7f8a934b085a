#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string_view>

#include "engine/core/Service.h"
#include "engine/data/Json.h"
#include "game/platform/GameEnvironment.h"
#include "game/platform/LocalNotifications.h"
#include "game/platform/MMPHandler.h"
#include "platform/local/ServerLauncher.h"

namespace Engine {
class Commands;
}

namespace Vuderaz::Platform {
class VuderazPlatform;
}

namespace Game {

// The platform that the game runs on, from its start to its end.
class GamePlatform : public Engine::Service<GamePlatform> {
public:
    explicit GamePlatform(GameEnvironment environment = {});
    ~GamePlatform();

    Vuderaz::Platform::VuderazPlatform& Services() const { return *platform; }
    const GameEnvironment& Environment() const { return environment; }

    // They are asked from now on. It may be told again when they were started anew.
    void Use(Vuderaz::Platform::LocalServers servers);

    // An address that another player sent, or an advertisement. It is followed as soon as there are servers,
    // and again whenever the platform is built anew.
    void OpenLink(std::string address);
    void FollowLink();

    // --- One player goes. The next begins at the title, where all of these lead.

    // The servers forget the player, and then this device does. Where they can't, nothing has happened.
    Engine::Task<Engine::Result<>> DeleteAccount();
    // Nothing of them is left on this device, but for its settings. Comes by itself when the servers say that
    // the account is gone: somebody has deleted it on another device.
    void ForgetPlayer();
    // The player has signed in with another account of theirs: what lies on this device belongs to the one
    // before, but for the settings and what holds for whoever plays on it.
    void ReloadGameAfterAccountRecovery();
    // This device forgets all but its settings, and takes the player as the servers know them. For
    // developers.
    void ResetGame();

    // service NAME OPERATION ...: what the platform's services do; `service` lists them
    void AddTo(Engine::Commands& commands, bool hasServers);

private:
    void Build();
    void OpenShop();
    // They take what is measured, and are shown that whoever asks may read their files.
    void MeetServers();
    Engine::Task<> ForgetGonePlayer(Engine::Cancellation ended);
    // With another platform, as all services knew the player of before.
    enum class Files { Kept, Deleted };
    void BeginAnew(Files files, const std::function<bool(std::string_view key)>& isKept);

    const GameEnvironment environment;
    std::unique_ptr<Vuderaz::Platform::VuderazPlatform> platform;
    std::optional<LocalNotifications> notifications;
    std::optional<MMPHandler> milestones;
    Engine::CancellationSource end;
    std::string proofHere, link;
    bool areServersKnown = false;
};

}  // namespace Game
