#pragma once

#include <string>
#include <vector>

#include "engine/async/Task.h"
#include "engine/core/Result.h"
#include "game/state/PlayerSingleton.h"
#include "game/state/Stored.h"
#include "protocol/profile.pb.h"
#include "rules/events/Referrals.h"

namespace protos {
class ClaimReferralPrizesResponse;
class PlayerReferrals;
class UnseenReferredPlayers;
}  // namespace protos

namespace Vuderaz::Platform::DeepLink {
class DeepLinkService;
struct DeepLink;
}  // namespace Vuderaz::Platform::DeepLink

namespace Game {

// Players bring friends along by links of their own, and are given something for them.
class FriendsReferralManager : public PlayerSingleton<FriendsReferralManager> {
public:
    // From now on it takes its part of what the server says.
    static void Listen();
    // The player may have come by a link themselves. None while there is no service for them.
    void UseLinks(Vuderaz::Platform::DeepLink::DeepLinkService* newLinks);

    // What there is to get. Nothing until the server has told, or where it has switched that off.
    const Rules::Referrals& Gifts() const { return gifts; }
    bool FriendsReferralIsEnabled() const { return gifts.LastMilestone() > 0; }

    // So many friends have come, and for so many the player was paid. Both count on from round to round.
    Stored<int> eligible{"referralEligibleInvites"}, claimed{"referralClaimedInvites"};
    // Of this round.
    int FriendsInRound() const;
    bool HasUnclaimedPrize() const;
    // The next one. It is the player's before this ends, whoever still waits for it.
    Engine::Task<Engine::Result<protos::PlayerAwards>> ClaimPrize();

    // An address by which others find the player.
    Engine::Task<Engine::Result<std::string>> CreateShortLink();

    // Friends who have come, and whom the player hasn't seen yet. Nobody tells of them again.
    Stored<std::vector<protos::PublicProfile>> newcomers{"newFriends"};
    // Asks about more of them, once a minute at most.
    void GetUnseenReferredPlayers();
    void ForgetPlayer() {}
    void Take(const protos::PlayerReferrals& referrals);

private:
    void Take(const protos::UnseenReferredPlayers& told);
    Engine::Task<> Fetch();
    static Engine::Task<> Accept(Vuderaz::Platform::DeepLink::DeepLink invitation);

    Vuderaz::Platform::DeepLink::DeepLinkService* links = nullptr;
    Rules::Referrals gifts;
    double askedAt = 0;
};

}  // namespace Game
