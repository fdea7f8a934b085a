#pragma once

#include <string>
#include <vector>

#include "engine/core/DateTime.h"
#include "engine/data/Members.h"
#include "game/state/PlayerSingleton.h"
#include "game/state/ProfilePictures.h"
#include "game/state/Stored.h"

namespace protos {
class NewsFeed;
class Profile;
}  // namespace protos

namespace Game {

enum class NewsFeedActionType { UNDEFINED, RAID, ATTACK_SUCCEEDED, ATTACK_FAILED };

// What somebody did in the player's park.
struct NewsFeedAction {
    static auto Fields() {
        using Self = NewsFeedAction;
        return Engine::Members<&Self::playerName, &Self::profilePrefabName, &Self::facebookId, &Self::type,
                               &Self::raidedCoins, &Self::timeStamp>();
    }
    // Now, by a player whom the server names.
    static NewsFeedAction By(const protos::Profile& player, NewsFeedActionType type, int raidedCoins = 0);

    friend bool operator==(const NewsFeedAction&, const NewsFeedAction&) = default;
    // Both tell of the same visit. Of one that was announced, the time is when this device heard of it.
    bool IsSameAs(const NewsFeedAction& other) const;

    // By this device's clock.
    Engine::DateTime Time() const;
    void SetTime(Engine::DateTime utc);

    // As PlayerPicture takes it.
    std::string Picture() const { return ProfilePictures::NameOf(profilePrefabName, facebookId); }

    std::string playerName, profilePrefabName, facebookId;
    NewsFeedActionType type = NewsFeedActionType::UNDEFINED;
    int raidedCoins = 0;
    std::string timeStamp;  // by the server's clock, as somebody may turn this device's
};

// Who came into the player's park, and what it cost.
class NewsFeed : public PlayerSingleton<NewsFeed> {
public:
    // As the server tells it, in its order: the latest comes first.
    static std::vector<NewsFeedAction> Read(const protos::NewsFeed& told);

    // What this device remembers, the latest first.
    std::vector<NewsFeedAction> Latest() const;
    void AddNewsFeedAction(NewsFeedAction action);

    // What happened while the player was away or looked elsewhere, and waits to be told; the latest first.
    const std::vector<NewsFeedAction>& Untold() const { return untold.Get(); }
    bool IsUntold(const NewsFeedAction& action) const;
    // Each of them once.
    void TellLater(const std::vector<NewsFeedAction>& news);
    // The player has read these.
    void MarkAsTold(const std::vector<NewsFeedAction>& news);

    void ForgetPlayer() {}

private:
    void SendActionAnalytic(NewsFeedActionType type);

    Stored<std::vector<NewsFeedAction>> newsFeedActions{"newsFeedActions"}, untold{"untoldNews"};
    // In seconds since 1970.
    Stored<int> firstTimeAttacked{"firstTimeAttacked"}, firstTimeRaided{"firstTimeRaided"};
};

}  // namespace Game
