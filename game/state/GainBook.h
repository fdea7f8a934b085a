#pragma once

#include <string>
#include <vector>

#include "engine/data/Members.h"
#include "game/state/Stored.h"

namespace protos {
enum AwardType : int;
class Currency;
class PlayerAwards;
}  // namespace protos

namespace Game {

class RewardsManager;
struct PlayerData;

// What the player has gained, until the game server's balances hold it. Each gain has a name, which is the
// same on all of the player's devices: "meter-fill-728-40". It counts once under it, whichever of them comes
// upon it, and though one begins with an older store. What is given without a name gets one of its own.
class GainBook {
public:
    explicit GainBook(RewardsManager& rewards, PlayerData& playerData)
        : rewards(rewards),
          playerData(playerData) {}
    // That of the game that is played.
    GainBook();

    // It waits to be shown; see RewardsManager::AddRewardDelta.
    void Add(protos::AwardType kind, int amount, const std::string& name = {});
    void Add(const protos::PlayerAwards& awards, const std::string& name);
    // What the server has added to its own balances as well.
    void AddClaimed(const protos::PlayerAwards& awards);
    // Home has shown what waited of that kind.
    void Count(protos::AwardType kind);

    // A level's fee is the opposite of a gain. It has its name from the moment in which the level is asked
    // for.
    void NameFee();
    const std::string& FeeName() const { return fee.Get(); }
    // This device's balances lack it now, and so must the server's.
    void AddFee(int tickets);

    // Whether the server's balances hold it, as they were told last.
    bool IsCounted(const std::string& name) const;
    // Some were counted not long ago, when gains had no names yet.
    bool MayBeUnnamed() const { return isIncomplete.Get(); }

    // --- Balances go back and forth

    // As the server reckons it: with what that has added itself, and home has yet to show.
    int TotalOf(protos::AwardType kind) const;

    // What this device's balances hold, and the server's may not.
    std::vector<std::string> Untold() const;
    // The server has taken over this device's.
    void ForgetTold(const std::vector<std::string>& names);
    // What the server says of its own.
    void Hear(const protos::Currency& balances);
    // This device has taken over the server's. What they lack waits to be shown, and nothing else.
    void TakeOver();
    // There is no server for now. What it would know by now is kept for it, whatever becomes of the rest.
    void KeepForServer();
    // What was counted since, by the rules on this device.
    void ForgetOwn();

private:
    struct Gain {
        static auto Fields() {
            return Engine::Members<&Gain::name, &Gain::kind, &Gain::amount, &Gain::isCounted,
                                   &Gain::isServers, &Gain::isKept>();
        }
        std::string name;
        int kind = 0;            // a protos::AwardType
        int amount = 0;          // less than 0 for what was paid
        bool isCounted = false;  // in this device's balances
        bool isServers = false;  // in the server's
        bool isKept = false;     // from before the server went away
    };

    RewardsManager& rewards;
    PlayerData& playerData;
    Stored<std::vector<Gain>> gains{"namedGains"};
    Stored<std::vector<std::string>> counted{"countedGains"};  // by the server
    Stored<std::string> fee{"levelFee"};                       // the name of the last one
    Stored<bool> isIncomplete{"areSomeGainsUnnamed", true};
};

}  // namespace Game
