#pragma once

#include <gtest/gtest.h>
#include <unistd.h>

#include <chrono>
#include <filesystem>
#include <functional>
#include <initializer_list>
#include <memory>
#include <nlohmann/json.hpp>
#include <string>

#include "engine/storage/PreferenceStore.h"
#include "game/server/ServerWrapper.h"
#include "game/startup/GameServers.h"
#include "game/state/GlobalManager.h"

namespace Rivoze::Source::Match3 {
class GameScene;
}

namespace Game {

// A player's whole game, run after run, with servers in a process of their own. It is played by the commands
// of the drive tool.
class ServedPlay : public testing::Test {
protected:
    ServedPlay();
    ~ServedPlay() override;

    // The next run. Somebody may change first what the device remembers.
    void Begin(const std::function<void(Engine::PreferenceStore&)>& change = {});
    // A run without servers.
    void BeginAlone();
    // Nobody has ever played here.
    void ForgetAll();
    // The game and its servers are gone from one moment to the next: nothing that they still do holds.
    void Kill();
    // The next run is on the player's other device, which remembers what it was told there last. Somebody may
    // change that first.
    void BeginElsewhere(const std::function<void(Engine::PreferenceStore&)>& change = {});
    // From home: both devices have the player's account from now on, and the next run is on this one.
    void SignInOnBothDevices();
    // The store as it is on the disk at this moment, under a name.
    void CopyStore(const std::string& name);
    // The next run finds that copy: somebody has put it back, or the disk has taken nothing since.
    void BeginWithCopy(const std::string& name);
    // Somebody turns the device's clock, and looks at the game again. It stays so.
    void TurnClock(Engine::TimeSpan by);

    Engine::Json Do(const std::string& command);
    // What may not be possible now.
    Engine::Json Try(const std::string& command);
    // Somebody may have plans for some moment, be it that the game ends then.
    virtual void BetweenFrames() {}
    // Servers take their time, however fast the game runs.
    void Until(const std::function<bool()>& isSo, const std::string& what);
    // The same, while the player does whatever of these can be done.
    void TryUntil(std::initializer_list<const char*> commands, const std::function<bool()>& isSo,
                  const std::string& what);

    // --- How the player stands

    static PlayerData& Player() { return GlobalManager::Instance().playerData; }
    static std::string Scene();
    // All that was won has landed, and the server knows it, where there is one.
    static bool HasArrived();
    // At home, and nothing is left that it would show of its own accord.
    static bool IsHomeQuiet();
    // With those that home has yet to show.
    static int Coins() { return Player().coins.Get() + Player().coinDelta.Get(); }
    static int DamagedCount();
    // What the player has paid for, and has.
    static int PurchasesDelivered();

    // --- What players do

    // From the title.
    void GoHome();
    // At home, until it is quiet there.
    void CollectAll() {
        TryUntil({"press ContinueButton", "press CollectButton", "press Button", "press CloseButton"},
                 IsHomeQuiet, "home");
    }
    // Takes whatever comes: strikes, turns cards and collects.
    void GoOnUntil(const std::function<bool()>& isSo, const std::string& what,
                   std::initializer_list<const char*> besides = {});
    // From home, until the first move can be made. Beginners do something else besides.
    Rivoze::Source::Match3::GameScene& EnterLevel(const char* besides = "press ContinueButton");
    // From a quiet home, and back there.
    void Repair();

    // --- Changes to a device before its game begins

    // It has forgotten everything, and gets it from the server.
    static void Forget(Engine::PreferenceStore& device);
    // Gifts and other lessons than the first are for another day.
    static void SkipLessons(Engine::PreferenceStore& device);
    // Somebody who has come far enough to meet others, and has built a little of everything.
    static void PlayLongAgo(Engine::PreferenceStore& device);

    // Which live events take place depends on the day, so that only tests of one let them.
    bool hasEvents = false;
    std::string onlyEvent;  // by its feature; all if empty
    // So do offers, some of which come by themselves.
    bool hasOffers = false;
    // Until this event begins again.
    static std::chrono::minutes TimeUntil(const char* event);
    // Whose servers they are. Developers can do more with theirs.
    GameEnvironment environment;
    // The device takes so long for its frames that many answers come within one while it connects.
    bool isSlow = false;
    // The servers' time is so far ahead of today.
    std::chrono::minutes ahead{0};
    // So is the device's clock, of what it was first.
    Engine::TimeSpan clockAhead{};

    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("loopride-play-" + std::to_string(::getpid()));

private:
    struct Run;
    std::unique_ptr<Run> run;
};

}  // namespace Game
