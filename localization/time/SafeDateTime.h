#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/scene/Singleton.h"
#include "localization/time/DateChangedDetector.h"
#include "localization/time/ServerClock.h"

namespace Vuderaz::Services {

// Whom to ask for the time: the first that answers is believed.
struct TimeServers {
    std::vector<std::string> ntp{
        "time.loopride.example",
        "europe.time.loopride.example",
        "asia.time.loopride.example",
        "oceania.time.loopride.example",
        "north-america.time.loopride.example",
        "south-america.time.loopride.example",
        "africa.time.loopride.example",
        "time-1.loopride.example",
        "time-2.loopride.example",
        "pool.time.loopride.example",
    };
    std::string http = "https://time.loopride.example/";
};

// A time that stays right when the player turns the device's clock. It is the device's own, set right by a
// server's, for as long as nobody has turned it since; else the last time that was known to be right, which
// stands still.
class SafeDateTime : public Engine::Singleton<SafeDateTime> {
public:
    static Engine::DateTime UtcNow() { return Instance().Now(); }

    bool Validated() const { return serverOffset.has_value(); }
    // It begins to be trusted, or can't be any more.
    Engine::Event<bool> OnValidationChanged;
    // The next run won't know the time before a server has told it.
    static void InvalidateCache();
    // Asks them anew. Each tells how that has ended.
    void SyncClock();
    const std::vector<std::unique_ptr<ServerClock>>& Clocks() const { return clocks; }
    // For whoever starts the game with servers of its own. They are asked at once when the others still owe
    // an answer.
    void SetServers(const TimeServers& servers);

    void WhenCreated() override;
    void FirstFrame() override;
    void EveryFrame() override;

private:
    Engine::DateTime Now() const;
    void TakeUp(Engine::DateTime serverTime);
    void Trust(std::optional<Engine::TimeSpan> offset);
    void CheckTime();
    void SaveLastValidTime();
    void WhenPaused(bool pausing);

    std::vector<std::unique_ptr<ServerClock>> clocks;
    bool isWaitingForClock = false;

    // How far the device's clock is behind; none while it isn't to be trusted.
    std::optional<Engine::TimeSpan> serverOffset;
    Engine::DateTime lastValidTime;
    DateChangedDetector dateChangedDetector;
};

}  // namespace Vuderaz::Services
