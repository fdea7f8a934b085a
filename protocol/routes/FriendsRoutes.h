/*
 * Names the friends routes. Those that change the list, from Accept to LinkPlayerToInviter and the
 * AddFriend cheat, are answered with a FriendsList, the same type that Get returns.
 */
#pragma once

#include "protocol/ServerRoute.h"

namespace protos {
class AcceptFriendRequest;
class ClaimReferralPrizesResponse;
class FriendsList;
class InviteFacebookFriends;
class InviteFriendRequest;
class LinkPlayerToInviter;
class SingleString;
class UnseenReferredPlayers;
}  // namespace protos

namespace Rivoze::Server::Routes {

struct FriendsRoutes {
    static constexpr Route<Empty, protos::FriendsList> Get{"friends.get"};
    static constexpr Route<protos::AcceptFriendRequest, protos::FriendsList> Accept{"friends.accept"};
    static constexpr Route<protos::InviteFriendRequest, protos::FriendsList> Invite{"friends.invite"};
    // This constant and LinkPlayerToInviter share their names with their request messages. The
    // protos:: in front keeps them apart: inside the struct the bare name means the route.
    static constexpr Route<protos::InviteFacebookFriends, protos::FriendsList> InviteFacebookFriends{
        "friends.inviteFacebookFriends"};
    static constexpr Route<protos::LinkPlayerToInviter, protos::FriendsList> LinkPlayerToInviter{
        "friends.linkPlayerToInviter"};
    static constexpr ClaimRoute<Empty, protos::ClaimReferralPrizesResponse> ClaimReferralPrizes{
        "friends.claimReferralPrizes"};
    static constexpr Route<Empty, protos::UnseenReferredPlayers> GetUnseenReferredPlayers{
        "friends.getUnseenReferredPlayers"};

    static constexpr Route<protos::SingleString, protos::FriendsList> AddFriend{"friendsCheats.addFriend"};
};

}  // namespace Rivoze::Server::Routes
