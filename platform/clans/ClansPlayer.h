#pragma once

#include <string>
#include <vector>

#include "platform/clans/ClanAnswers.h"

namespace Vuderaz::Platform::Clans {

// The player as the service told of them at the start. What they have done since isn't in it; nobody has to
// wait for its answers.
class ClansPlayer {
public:
    explicit ClansPlayer(PlayerAnswer told = {}) : told(std::move(told)) {}

    // All of it, also the clans that turned the player away, and those that wait for an answer.
    const PlayerAnswer& Record() const { return told; }
    std::vector<ClanMembership> GetOwnedClans() const { return MembershipsIn(told.clans.owned); }
    std::vector<ClanMembership> GetClans() const { return MembershipsIn(told.clans.approved); }
    // Also while they wait to be let in.
    bool IsMember(const std::string& clanId) const { return MembershipIn(clanId) != nullptr; }
    bool IsOwner(const std::string& clanId) const { return told.Owns(clanId); }
    // Nothing where they are no member.
    std::string GetLevel(const std::string& clanId) const;

private:
    const PlayerMembership* MembershipIn(const std::string& clanId) const;
    std::vector<ClanMembership> MembershipsIn(const std::vector<Named>& clans) const;

    PlayerAnswer told;
};

}  // namespace Vuderaz::Platform::Clans
