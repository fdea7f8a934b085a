#pragma once

#include <string>
#include <vector>

#include "engine/core/DateTime.h"
#include "engine/data/TolerantList.h"
#include "platform/core/networking/ServiceClient.h"
#include "platform/friends/FriendsOptions.h"

namespace Vuderaz::Platform {

namespace Analytics {
class IAnalytics;
}
namespace DeepLink {
class DeepLinkService;
}

namespace Friends {

struct Friend {
    std::string accountId;
    Engine::DateTime since;

    static auto Fields() { return Engine::Members<&Friend::accountId, &Friend::since>(); }
};

struct Invite {
    std::string accountId;

    static auto Fields() { return Engine::Members<&Invite::accountId>(); }
};

// What the service leaves empty stands for somebody without an account.
void ReadFrom(const Engine::Json& json, Friend& somebody);
void ReadFrom(const Engine::Json& json, Invite& somebody);

struct Relationships {
    Engine::TolerantList<Friend> friends;
    Engine::TolerantList<Invite> outgoing, incoming;
    // Brings the next page; empty behind the last one.
    std::string nextCursor;

    static auto Fields() {
        using Own = Relationships;
        return Engine::Members<&Own::friends, Engine::As("outgoingInvites", &Own::outgoing),
                               Engine::As("incomingInvites", &Own::incoming), &Own::nextCursor>();
    }
};

// What a friend's link holds.
struct InviteToken {
    std::string token;

    static auto Fields() { return Engine::Members<&InviteToken::token>(); }
};

// Players become friends by asking one another, or by a link that one of them sends.
class FriendsService {
public:
    // Without analytics nobody hears of the links.
    FriendsService(ServiceClient service, DeepLink::DeepLinkService& links, Analytics::IAnalytics* analytics,
                   FriendsOptions options);

    // Whoever opens the link is the player's friend.
    Engine::Task<Result<std::string>> GenerateInviteLink(bool copyToClipboard = true) const;

    Engine::Task<Result<Relationships>> ListAllRelationships(const std::string& nextCursor = {}) const;
    Engine::Task<Result<>> CreateRelationshipInvite(const std::string& accountId) const;
    Engine::Task<Result<FriendshipStarted>> AcceptRelationshipInvite(const std::string& accountId) const;
    Engine::Task<Result<>> CancelRelationshipInvite(const std::string& accountId) const;
    Engine::Task<Result<>> RejectRelationshipInvite(const std::string& accountId) const;

private:
    void ClaimInviteToken(const InviteToken& token) const;

    ServiceClient service;
    const DeepLink::DeepLinkService& links;
    Analytics::IAnalytics* analytics;
    FriendsOptions options;
};

}  // namespace Friends
}  // namespace Vuderaz::Platform
