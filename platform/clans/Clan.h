#pragma once

#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/data/Members.h"
#include "platform/core/TextMap.h"

namespace Vuderaz::Platform::Clans {

// Everybody may come into a public clan at once; a private one decides about each.
enum class PrivacySettings { Public, Private };

struct ClanMember {
    // Higher ones may do more.
    int membershipLevel = 0;
    std::string membershipLevelTitle;
    std::string memberId, memberName;
    // Who let them in, where somebody had to.
    std::string approverId, approverName;

    static auto Fields() {
        using Own = ClanMember;
        return Engine::Members<&Own::membershipLevel, &Own::membershipLevelTitle, &Own::memberId,
                               &Own::memberName, &Own::approverId, &Own::approverName>();
    }
};

// Players who found one another. A new one needs a name; its identifier, owner and members are found for it.
struct Clan {
    std::string id, name;
    PrivacySettings privacySettings = PrivacySettings::Public;
    TextMap metadata;
    std::string region, description;
    int membershipCount = 0, maxMembers = 0;
    std::string ownerId, ownerName;
    // The owner first.
    std::vector<ClanMember> roster;

    static auto Fields() {
        using Own = Clan;
        return Engine::Members<&Own::id, &Own::name, &Own::privacySettings, &Own::metadata, &Own::region,
                               &Own::description, &Own::membershipCount, &Own::maxMembers, &Own::ownerId,
                               &Own::ownerName, &Own::roster>();
    }
};

// A clan as it stands in lists.
struct ClanSummary {
    std::string clanId, clanName;
    int membershipCount = 0, maxMembers = 0;
    std::string region, description;
    PrivacySettings privacySettings = PrivacySettings::Public;
    TextMap metadata;

    static auto Fields() {
        using Own = ClanSummary;
        return Engine::Members<&Own::clanId, &Own::clanName, &Own::membershipCount, &Own::maxMembers,
                               &Own::region, &Own::description, &Own::privacySettings, &Own::metadata>();
    }
};

struct ClanMembership {
    std::string clanId, clanName;
    int clanMemberCount = 0;
    TextMap clanMetadata;
    std::string membershipLevel;

    static auto Fields() {
        using Own = ClanMembership;
        return Engine::Members<&Own::clanId, &Own::clanName, &Own::clanMemberCount, &Own::clanMetadata,
                               &Own::membershipLevel>();
    }
};

// Somebody would like to come into a clan, and waits for its answer.
struct ClanMembershipRequest {
    std::string clanId, message, memberId, memberName;

    static auto Fields() {
        using Own = ClanMembershipRequest;
        return Engine::Members<&Own::clanId, &Own::message, &Own::memberId, &Own::memberName>();
    }
};

enum class JoinClanResult { Approved, PendingApproval };

struct ClanRecommendationFilter {
    std::string region{}, description{};
    // The service's own choice when 0.
    int maxResults = 0;
};

enum class ClanErrorType {
    InitializationAlreadyTriggered,
    ServerError,
    AppNotFound,
    UserNotFound,
    InvalidInputData,
    MaxClansReached,
    ClanNotFound,
    Forbidden,
    MaxMembersReached,
    AlreadyProcessed,
    MembershipNotFound,
    MaxLevelReached,
    MinLevelReached,
};

// Why a clan, or the service, said no: "ClanNotFound: clan was not found".
class ClanError : public std::runtime_error {
public:
    ClanError(ClanErrorType error, std::string reason);

    ClanErrorType error;
    std::string reason;
};

}  // namespace Vuderaz::Platform::Clans
