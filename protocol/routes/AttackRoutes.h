/*
 * Names the attack routes and fixes their message types. Attack sends a request; the other four
 * send Empty and each have an answer type of their own.
 */
#pragma once

#include "protocol/ServerRoute.h"

namespace protos {
// Declarations are enough here, as Route only names the messages; whoever builds or reads one
// needs its .pb.h.
class AttackFriendsListResponse;
class AttackGetPlayersResponse;
class AttackRandomProfileResponse;
class AttackRequest;
class AttackResponse;
class AttackRevengeListResponse;
}  // namespace protos

namespace Rivoze::Server::Routes {

struct AttackRoutes {
    static constexpr Route<Empty, protos::AttackFriendsListResponse> GetFriendsList{"attack.getFriendsList"};
    static constexpr Route<Empty, protos::AttackRevengeListResponse> GetRevengeList{"attack.getRevengeList"};
    static constexpr Route<Empty, protos::AttackRandomProfileResponse> GetRandomProfile{
        "attack.getRandomProfile"};
    static constexpr Route<Empty, protos::AttackGetPlayersResponse> GetPlayers{"attack.getPlayers"};
    static constexpr Route<protos::AttackRequest, protos::AttackResponse> Attack{"attack.attack"};
};

}  // namespace Rivoze::Server::Routes
