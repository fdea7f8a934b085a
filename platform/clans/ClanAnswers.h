/*
 * Describes the answers of the clan services as they are read, and the ways from them to the types
 * that callers get. Fields() lists what is read; a type that extends another adds its own list to
 * that of its base. ToEntity and Requests then copy the values out, with the game's config where
 * an answer doesn't say enough.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/data/TolerantList.h"
#include "platform/clans/Clan.h"
#include "platform/core/networking/ServiceClient.h"

// What the services of clans answer, and what callers get of it.
namespace Vuderaz::Platform::Clans {

// What they are told of an answer: a ClanError, or nothing when the service did what it was asked.
Exception JudgeClanAnswer(const PlatformAnswer& answer);
Exception JudgeRecommendation(const PlatformAnswer& answer);

// The game's rules for its clans.
struct GameClanConfig {
    std::string publicID, name;
    int cooldownAfterDeleteInSeconds = 0, cooldownAfterDenyInSeconds = 0;
    int cooldownBeforeApply = 0, cooldownBeforeInviteInSeconds = 0;
    // The answers about clans have no limit of their own, so maxMembers is copied from here into
    // each Clan and ClanSummary.
    int maxClansPerPlayer = 0, maxMembers = 0, maxPendingInvites = 0;
    // By name.
    Engine::OrderedMap<std::string, int> membershipLevels;
    TextMap metadata;
    // How far below one's own somebody's level has to be.
    int minLevelOffsetToDemoteMember = 0, minLevelOffsetToPromoteMember = 0, minLevelOffsetToRemoveMember = 0;
    int minLevelToAcceptApplication = 0, minLevelToCreateInvitation = 0, minLevelToRemoveMember = 0;

    static auto Fields() {
        using Own = GameClanConfig;
        // Three cooldowns have shorter names in the answer than here; the other members go by
        // their own.
        return Engine::Members<
            &Own::publicID, &Own::name, Engine::As("cooldownAfterDelete", &Own::cooldownAfterDeleteInSeconds),
            Engine::As("cooldownAfterDeny", &Own::cooldownAfterDenyInSeconds), &Own::cooldownBeforeApply,
            Engine::As("cooldownBeforeInvite", &Own::cooldownBeforeInviteInSeconds), &Own::maxClansPerPlayer,
            &Own::maxMembers, &Own::maxPendingInvites, &Own::membershipLevels, &Own::metadata,
            &Own::minLevelOffsetToDemoteMember, &Own::minLevelOffsetToPromoteMember,
            &Own::minLevelOffsetToRemoveMember, &Own::minLevelToAcceptApplication,
            &Own::minLevelToCreateInvitation, &Own::minLevelToRemoveMember>();
    }
};

// A clan or a player.
struct Named {
    std::string publicID, name;
    static auto Fields() { return Engine::Members<&Named::publicID, &Named::name>(); }
};

// The service has two flags where callers have one setting: Public is {true, true} and Private is
// {true, false}.
struct WirePrivacy {
    bool allowApplication = false, autoJoin = false;

    // Applications are allowed either way; autoJoin alone makes the difference.
    static WirePrivacy Of(PrivacySettings settings) { return {true, settings == PrivacySettings::Public}; }
    PrivacySettings Settings() const {
        // Both flags are needed for Public. A clan that takes no applications reads as Private,
        // and would come back from Of as {true, false}.
        return allowApplication && autoJoin ? PrivacySettings::Public : PrivacySettings::Private;
    }
    static auto Fields() { return Engine::Members<&WirePrivacy::allowApplication, &WirePrivacy::autoJoin>(); }
};

struct SummaryAnswer : Named, WirePrivacy {
    TextMap metadata;
    int membershipCount = 0;

    // This hides the lists of both bases, so they have to be added here or their members wouldn't
    // be read.
    static auto Fields() {
        return Named::Fields() + WirePrivacy::Fields() +
               Engine::Members<&SummaryAnswer::metadata, &SummaryAnswer::membershipCount>();
    }
    // Not virtual: called through a SummaryAnswer, even a RecommendedClan gives a summary without
    // region and description.
    ClanSummary ToEntity(const GameClanConfig& config) const;
};

struct SearchAnswer {
    Engine::TolerantList<SummaryAnswer> clans;
    static auto Fields() { return Engine::Members<&SearchAnswer::clans>(); }
};

struct RosterPlayer : Named {
    // Two empty texts unless the answer names somebody, and they reach ClanMember as they are.
    Named approver;
    static auto Fields() { return Named::Fields() + Engine::Members<&RosterPlayer::approver>(); }
};

// Serves for members and for applicants alike: ToMember uses the level, and Requests uses the
// message.
struct RosterMembership {
    std::string level, message;
    RosterPlayer player;

    static auto Fields() {
        using Own = RosterMembership;
        return Engine::Members<&Own::level, &Own::message, &Own::player>();
    }
};

struct OpenMemberships {
    Engine::TolerantList<RosterMembership> pendingApplications;
    static auto Fields() { return Engine::Members<&OpenMemberships::pendingApplications>(); }
};

// The owner stands apart from the roster, and applicants stand apart from both, under memberships.
struct ClanAnswer : SummaryAnswer {
    std::string region, description;
    Named owner;
    Engine::TolerantList<RosterMembership> roster;
    OpenMemberships memberships;

    static auto Fields() {
        using Own = ClanAnswer;
        return SummaryAnswer::Fields() + Engine::Members<&Own::region, &Own::description, &Own::owner,
                                                         &Own::roster, &Own::memberships>();
    }
    // Hides the base's method and gives a whole Clan, with the owner at the head of its roster.
    Clan ToEntity(const GameClanConfig& config) const;
    // Made from the pending applications alone; the level isn't passed on.
    std::vector<ClanMembershipRequest> Requests() const;
};

struct JoinAnswer {
    bool approved = false;
    static auto Fields() { return Engine::Members<&JoinAnswer::approved>(); }
};

// The flags are read together: with none set the request is still open, and it is granted when
// approved is the only one set.
struct PlayerMembership {
    bool approved = false, denied = false, banned = false;
    std::string level, message;
    SummaryAnswer clan;

    // The level stays a name here, so no config is needed to look up its number.
    ClanMembership ToEntity() const {
        return {clan.publicID, clan.name, clan.membershipCount, clan.metadata, level};
    }
    static auto Fields() {
        using Own = PlayerMembership;
        return Engine::Members<&Own::approved, &Own::denied, &Own::banned, &Own::level, &Own::message,
                               &Own::clan>();
    }
};

// By how the player stands with them.
struct PlayerClans {
    // Owns looks through the owned ones. Memberships() and Requests() don't use these lists but go
    // by the flags of each PlayerMembership.
    Engine::TolerantList<Named> owned, approved, banned, denied, pendingApplications, pendingInvites;

    static auto Fields() {
        using Own = PlayerClans;
        return Engine::Members<&Own::owned, &Own::approved, &Own::banned, &Own::denied,
                               &Own::pendingApplications, &Own::pendingInvites>();
    }
};

struct PlayerAnswer : Named {
    TextMap metadata;
    PlayerClans clans;
    Engine::TolerantList<PlayerMembership> memberships;

    static auto Fields() {
        using Own = PlayerAnswer;
        return Named::Fields() + Engine::Members<&Own::metadata, &Own::clans, &Own::memberships>();
    }
    bool Owns(const std::string& clanId) const;
    // Only those that were granted.
    std::vector<ClanMembership> Memberships() const;
    // What this player has asked of clans, where ClanAnswer::Requests() has what players asked of
    // one clan.
    std::vector<ClanMembershipRequest> Requests() const;
};

// A text that may be missing: {"Valid": true, "String": "EU"} gives "EU", and with false it gives
// an empty text.
struct OptionalText {
    bool valid = false;
    std::string text;

    static auto Fields() {
        return Engine::Members<Engine::As("Valid", &OptionalText::valid),
                               Engine::As("String", &OptionalText::text)>();
    }
    // After this a missing text and an empty one can't be told apart.
    std::string Value() const { return valid ? text : ""; }
};

// Region and description come as OptionalText here, unlike the plain texts of ClanAnswer.
struct RecommendedClan : SummaryAnswer {
    OptionalText region, description;

    static auto Fields() {
        return SummaryAnswer::Fields() +
               Engine::Members<&RecommendedClan::region, &RecommendedClan::description>();
    }
    // Fills in the two that the base leaves empty, so it has to be called on this type.
    ClanSummary ToEntity(const GameClanConfig& config) const;
};

struct RecommendationAnswer {
    Engine::TolerantList<RecommendedClan> clans;
    static auto Fields() { return Engine::Members<&RecommendationAnswer::clans>(); }
};

}  // namespace Vuderaz::Platform::Clans
