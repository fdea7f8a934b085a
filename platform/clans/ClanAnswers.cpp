/*
 * Makes what callers see out of what the clan services answer. The answers name a member's level
 * and leave out the limit on members, so the game's config goes along to supply the level's number
 * and maxMembers. Memberships are sorted by their flags into granted ones and open requests.
 */
#include "platform/clans/ClanAnswers.h"

#include <algorithm>

namespace Vuderaz::Platform::Clans {
namespace {

// A level that the config doesn't know becomes 0, while its name still stands as the title.
ClanMember ToMember(const RosterMembership& membership, const GameClanConfig& config) {
    const int* level = config.membershipLevels.Find(membership.level);
    const RosterPlayer& player = membership.player;
    return {level ? *level : 0, membership.level,         player.publicID,
            player.name,        player.approver.publicID, player.approver.name};
}

}  // namespace

// Region and description stay empty here, as this answer has neither.
ClanSummary SummaryAnswer::ToEntity(const GameClanConfig& config) const {
    return {.clanId = publicID,
            .clanName = name,
            .membershipCount = membershipCount,
            .maxMembers = config.maxMembers,
            .privacySettings = Settings(),
            .metadata = metadata};
}

ClanSummary RecommendedClan::ToEntity(const GameClanConfig& config) const {
    // The base's name is needed here; without it the method would call itself forever.
    ClanSummary summary = SummaryAnswer::ToEntity(config);
    summary.region = region.Value();
    summary.description = description.Value();
    return summary;
}

Clan ClanAnswer::ToEntity(const GameClanConfig& config) const {
    // The owner is put in front with level 0 and no approver, so a roster of two in the answer
    // gives three entries.
    Clan clan{
        .id = publicID,
        .name = name,
        .privacySettings = Settings(),
        .metadata = metadata,
        .region = region,
        .description = description,
        .membershipCount = membershipCount,
        .maxMembers = config.maxMembers,
        .ownerId = owner.publicID,
        .ownerName = owner.name,
        .roster = {{.membershipLevelTitle = "Owner", .memberId = owner.publicID, .memberName = owner.name}}};
    for (const RosterMembership& membership : roster) clan.roster.push_back(ToMember(membership, config));
    return clan;
}

std::vector<ClanMembershipRequest> ClanAnswer::Requests() const {
    std::vector<ClanMembershipRequest> requests;
    for (const RosterMembership& open : memberships.pendingApplications)
        requests.push_back({publicID, open.message, open.player.publicID, open.player.name});
    return requests;
}

bool PlayerAnswer::Owns(const std::string& clanId) const {
    return std::ranges::find(clans.owned, clanId, &Named::publicID) != clans.owned.end();
}

std::vector<ClanMembership> PlayerAnswer::Memberships() const {
    std::vector<ClanMembership> granted;
    for (const PlayerMembership& own : memberships) {
        // Approval alone isn't enough: a player who was approved and then banned is left out.
        if (own.approved && !own.denied && !own.banned) granted.push_back(own.ToEntity());
    }
    return granted;
}

std::vector<ClanMembershipRequest> PlayerAnswer::Requests() const {
    std::vector<ClanMembershipRequest> requests;
    for (const PlayerMembership& own : memberships) {
        // Open means that nothing was decided. One both approved and banned is thus in neither
        // list.
        if (!own.approved && !own.denied && !own.banned)
            requests.push_back({own.clan.publicID, own.message, publicID, name});
    }
    // Here the player is the one who asks, so the member's identifier and name are this answer's
    // own and the clan's comes from the membership.
    return requests;
}

}  // namespace Vuderaz::Platform::Clans
