#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/async/Task.h"
#include "engine/core/Event.h"
#include "engine/data/Json.h"
#include "game/state/PlayerSingleton.h"
#include "game/state/Stored.h"

namespace google::protobuf {
class Timestamp;
}

namespace protos {
class ConfigurationList;
class Match3FinishResponse;
class StartupResponse;
}  // namespace protos

namespace Game {

// What lies between the first frame and home, in this order. All but the first is done anew with each
// connection.
enum class Loading { PlayerConsent, PlayerConnected, PlayerState, MetagameConfiguration };

// Brings the game and its server together: at the start, and again whenever the connection was lost. Features
// take their own part of what the server tells then, each in its `Listen`: see ServerParts.
class GameInitializer : public PlayerSingleton<GameInitializer> {
public:
    // Before anybody plays: there will be a server, though it may take a while.
    void ExpectServer() { loadingProgress = 0; }
    // Needs the connection of ServerWrapper. Ends with the game.
    Engine::Task<> StayConnected();
    // This run goes by the rules on the device. What it brings is handed over to the server later.
    void PlayAlone();
    // How much of the way home is done. At 1 it's known where the player stands.
    float LoadingProgress() const { return loadingProgress; }
    void UpdateLoadingProgress(Loading done);
    // Another player is here. It isn't known yet where they stand.
    void ForgetPlayer();
    // Asks the server how the player stands, as when the game begins, and all features take their part anew.
    Engine::Task<Engine::Result<>> GetUnifiedPlayerData();
    // What the buttons of the dialogs for a lost connection and for maintenance do.
    void TryAgain();

    // Ends once the player has agreed to what is noted of them. Until then the server hears nothing.
    std::function<Engine::Task<>()> askForConsent;
    // Starts servers on this device again that have ended. Ends once they run, or couldn't be started.
    std::function<Engine::Task<>()> wakeServers;
    // Brings the server what it has never heard of the player, or has forgotten, given what it knows. False
    // when there is nothing.
    std::function<Engine::Task<Engine::Result<bool>>(const protos::StartupResponse&)> handOver;
    // Stored while it has begun and not ended.
    static constexpr const char* unfinishedHandOver = "isHandOverUnfinished";
    // The server knows again who plays. What it hasn't heard of the time before must be told now, as
    // otherwise its own numbers follow and hold.
    Engine::Event<> introduced;
    // All that the server knows of the player. Comes with each new connection.
    Engine::Event<const protos::StartupResponse&> started;
    // What the server says of a level that has ended. Each feature takes its own field.
    Engine::Event<const protos::Match3FinishResponse&> levelAnswered;
    // For a class that has a `Take` for both of these.
    template <class Feature>
    void Tell() {
        started.Subscribe([](const protos::StartupResponse& told) { Feature::Take(told); });
        levelAnswered.Subscribe([](const protos::Match3FinishResponse& answer) { Feature::Take(answer); });
    }
    // The player looks at the game again. Others may have come by meanwhile.
    Engine::Event<> returned;
    // Whether that was the first of this run: the player may still be in the middle of something else.
    bool IsFirstStart() const { return isFirstStart; }
    // When that is by this device's clock, which may be wrong.
    Engine::DateTime ByOwnClock(Engine::DateTime serverTime) const { return serverTime + aheadOfServer; }
    Engine::DateTime ByOwnClock(const google::protobuf::Timestamp& serverTime) const;
    Engine::DateTime ByServersClock(Engine::DateTime ownTime) const { return ownTime - aheadOfServer; }
    // This device holds what the server once told.
    bool HaveMet() const { return haveMet.Get(); }

    // The server's documents, each by its name. One that can't be read, and throws, leaves the others alone.
    void WhenConfigured(std::string name, std::function<void(const Engine::Json& config)> take);

private:
    Engine::Task<Engine::Result<>> Begin();
    Engine::Task<Engine::Result<>> Configure();
    // Ends when there is no connection any more.
    Engine::Task<> Part();
    // Gives up the line once the device has no network, which a silent one takes seconds to tell, or when
    // times that were told are wrong, as its clock was turned.
    Engine::Task<> WatchDevice(Engine::Completion<> line) const;
    // Whether somebody has turned the device's clock since the server told when things are.
    bool IsClockTurned() const;

    struct Reader {
        std::string name;
        Engine::Event<const std::string&> take;
    };
    std::vector<std::unique_ptr<Reader>> readers;
    float loadingProgress = 1;
    int losses = 0;  // in a row
    bool isFirstStart = true;
    bool hasHandedOver = false;  // over this connection
    Engine::TimeSpan aheadOfServer{};
    std::optional<Engine::DateTime> runBegunAt;  // by the clock as it was then
    Stored<bool> haveMet{"hasMetServer"};
    std::optional<Engine::Completion<>> lost, wanted;
};

}  // namespace Game
