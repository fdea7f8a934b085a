/*
 * Answers questions about the player's clans from the stored record, without a request. GetLevel
 * and MembershipsIn both rest on MembershipIn, which finds a membership by the clan's public ID.
 */
#include "platform/clans/ClansPlayer.h"

#include <algorithm>

namespace Vuderaz::Platform::Clans {

std::string ClansPlayer::GetLevel(const std::string& clanId) const {
    const PlayerMembership* membership = MembershipIn(clanId);
    return membership ? membership->level : "";
}

// The pointer leads into the stored record, so it must not outlive this object or an assignment to
// it.
const PlayerMembership* ClansPlayer::MembershipIn(const std::string& clanId) const {
    const auto found = std::ranges::find(told.memberships, clanId,
                                         [](const PlayerMembership& one) { return one.clan.publicID; });
    return found == told.memberships.end() ? nullptr : &*found;
}

std::vector<ClanMembership> ClansPlayer::MembershipsIn(const std::vector<Named>& clans) const {
    std::vector<ClanMembership> memberships;
    for (const Named& clan : clans) {
        // A clan without a membership in the record is skipped, so the result can be shorter than
        // the list.
        if (const PlayerMembership* found = MembershipIn(clan.publicID))
            memberships.push_back(found->ToEntity());
    }
    return memberships;
}

}  // namespace Vuderaz::Platform::Clans
