#include "protocol/friends.pb.h"

#include "backend/game/Feature.h"
#include "protocol/primitives.pb.h"
#include "protocol/routes/FriendsRoutes.h"
#include "rules/AllBuilt.h"
#include "rules/events/EventInfo.h"
#include "rules/events/Referrals.h"

namespace Backend::Routes {
namespace {

using Rivoze::Server::Routes::FriendsRoutes;

constexpr int mostSuggestions = 10;

// By whose link a player has come. Once they have come far enough, they count for whoever sent it.
struct Invitation {
    static constexpr auto table = "invitations", alsoBy = "tenant, sender";
    static auto Fields() { return Engine::Members<&Invitation::sender, &Invitation::hasCounted>(); }
    std::string sender;
    bool hasCounted = false;
};

// How many friends have come by the player's own links, and for how many of them they were paid.
struct Invited {
    static constexpr auto table = "invited";
    static auto Fields() { return Engine::Members<&Invited::eligible, &Invited::claimed>(); }
    int eligible = 0, claimed = 0;
};

// A friend who has just begun to count.
struct Newcomer {
    static constexpr auto table = "newcomers";
    static constexpr auto key = "tenant, player, friend", alsoBy = "tenant, friend";
    static auto Fields() {
        return Engine::Members<&Newcomer::tenant, &Newcomer::player,
                               Engine::As("friend", &Newcomer::newFriend), &Newcomer::isKnown>();
    }
    std::string tenant, player, newFriend;
    bool isKnown = false;  // to the player
};

const Rules::Referrals* InfoOf(const Turn& turn) {
    return turn.rules.events.Find<Rules::Referrals>("friends_referral");
}

Player Self(const Turn& turn) { return {turn.player.tenant, turn.player.id}; }

// --- Friends

void Describe(Turn& turn, const std::vector<std::string>& ids,
              google::protobuf::RepeatedPtrField<protos::PublicProfile>& list) {
    for (const std::string& id : ids) {
        protos::PublicProfile profile = turn.world.neighbours.Profile(id, turn.player);
        // Somebody may have an account and never have played.
        if (!profile.name().empty()) *list.Add() = std::move(profile);
    }
}

protos::PlayerReferrals Referrals(Turn& turn) {
    protos::PlayerReferrals referrals;
    referrals.set_eligible_invites(turn.Own<Invited>().eligible);
    referrals.set_claimed_invites(turn.Own<Invited>().claimed);
    return referrals;
}

protos::FriendsList List(Turn& turn) {
    const Friendships& all = turn.world.friendships;
    protos::FriendsList list;
    Describe(turn, all.Of(Self(turn)), *list.mutable_friends());
    Describe(turn, all.Asking(Self(turn)), *list.mutable_pending());
    Describe(turn, all.Asked(Self(turn)), *list.mutable_invited());
    Describe(turn, turn.world.players.Nearest(turn.player, mostSuggestions, all.Known(Self(turn))),
             *list.mutable_suggested());
    *list.mutable_referrals() = Referrals(turn);
    return list;
}

Engine::Result<protos::FriendsList> Invite(Turn& turn, const protos::InviteFriendRequest& request) {
    const Friendships& all = turn.world.friendships;
    // Two who ask each other agree.
    const bool isAgreed = all.TakeInvitation(turn.player.tenant, request.player_id(), turn.player.id);
    const Answer answer =
        isAgreed ? all.Begin(Self(turn), request.player_id()) : all.Ask(Self(turn), request.player_id());
    if (answer.IsRefusal()) return Engine::MakeError(answer.body);
    turn.Note(Deed::FriendInvited);
    return List(turn);
}

Engine::Result<protos::FriendsList> Accept(Turn& turn, const protos::AcceptFriendRequest& request) {
    const Friendships& all = turn.world.friendships;
    const bool isAsked = all.TakeInvitation(turn.player.tenant, request.player_id(), turn.player.id);
    // They may have become friends since the player saw the list.
    if (!isAsked && !(request.accept() && all.Are(Self(turn), request.player_id())))
        return Engine::MakeError("There is no such invitation");
    const Answer answer = request.accept() ? all.Begin(Self(turn), request.player_id()) : Answer();
    if (answer.IsRefusal()) return Engine::MakeError(answer.body);
    // Nobody else may be left to invite.
    if (isAsked && request.accept()) turn.Note(Deed::FriendInvited);
    return List(turn);
}

// They have agreed to it there.
protos::FriendsList InviteFacebookFriends(Turn& turn, const protos::InviteFacebookFriends& request) {
    constexpr int most = 500;
    const auto begin = request.facebook_ids().begin();
    const std::vector<std::string> users(begin, begin + std::min(most, request.facebook_ids_size()));
    const Friendships& all = turn.world.friendships;
    // As by a link: the other places are for whom the player asks.
    for (const std::string& id : all.Met(Self(turn), "facebook", users)) all.BeginByLink(Self(turn), id);
    return List(turn);
}

Engine::Result<protos::FriendsList> AddFriend(Turn& turn, const protos::SingleString& id) {
    if (id.value() == turn.player.id || !turn.world.players.Find({turn.player.tenant, id.value()}))
        return Engine::MakeError("There is no such player");
    turn.world.friendships.Begin(Self(turn), id.value());
    return List(turn);
}

// --- Who came by an invitation

// A link may be older than what it tells of its sender. The game can't do anything about that, and isn't
// refused.
protos::FriendsList LinkToInviter(Turn& turn, const protos::LinkPlayerToInviter& link) {
    const auto sender = turn.world.players.Find({turn.player.tenant, link.inviter_id()});
    if (sender && sender->code == link.inviter_code() && sender->id != turn.player.id) {
        const Friendships& all = turn.world.friendships;
        // The places that strangers can't take are for whom the sender chooses.
        if (all.BeginByLink(Self(turn), sender->id).IsRefusal() &&
            !all.Known(Self(turn)).contains(sender->id)) {
            all.Ask(Self(turn), sender->id);
            turn.Note(Deed::FriendInvited);
        }
        const Rules::Referrals* info = InfoOf(turn);
        Invitation& invitation = turn.Own<Invitation>();
        const bool isNewPlayer = info && turn.player.matchLevel < info->levelToTriggerReferral;
        if (isNewPlayer && invitation.sender.empty()) invitation.sender = sender->id;
    }
    return List(turn);
}

void CountForSender(Turn& turn) {
    const Rules::Referrals* info = InfoOf(turn);
    Invitation& invitation = turn.Own<Invitation>();
    if (invitation.sender.empty() || invitation.hasCounted) return;
    if (!info || turn.player.matchLevel < info->levelToTriggerReferral) return;
    invitation.hasCounted = true;
    const Player sender{turn.player.tenant, invitation.sender};
    Invited all = turn.world.memory.Find<Invited>(sender);
    ++all.eligible;
    turn.world.memory.Save(sender, all);
    turn.world.memory.All<Newcomer>().Save({sender.tenant, sender.id, turn.player.id});
}

// Should many have come at once, the others are told later.
std::vector<Newcomer> Newcomers(Turn& turn) {
    constexpr int mostAtOnce = 50;
    return turn.world.memory.All<Newcomer>().Find("WHERE tenant = ? AND player = ? AND isKnown = 0 LIMIT ?",
                                                  {turn.player.tenant, turn.player.id, mostAtOnce});
}

protos::UnseenReferredPlayers TellOfNewcomers(Turn& turn) {
    protos::UnseenReferredPlayers told;
    std::vector<std::string> ids;
    for (const Newcomer& newcomer : Newcomers(turn)) ids.push_back(newcomer.newFriend);
    Describe(turn, ids, *told.mutable_players());
    *told.mutable_referralstate() = Referrals(turn);
    return told;
}

void NoteThatTheyAreKnown(Turn& turn) {
    for (Newcomer newcomer : Newcomers(turn)) {
        newcomer.isKnown = true;
        turn.world.memory.All<Newcomer>().Save(newcomer);
    }
}

protos::UnseenReferredPlayers GetUnseen(Turn& turn) {
    protos::UnseenReferredPlayers told = TellOfNewcomers(turn);
    NoteThatTheyAreKnown(turn);
    return told;
}

// The next one that is due. The game books it as well.
Engine::Result<protos::ClaimReferralPrizesResponse> ClaimPrize(Turn& turn) {
    const Rules::Referrals* info = InfoOf(turn);
    Invited& own = turn.Own<Invited>();
    const int milestone = info ? info->NextUnclaimed(own.eligible, own.claimed) : -1;
    if (milestone < 0) return Engine::MakeError("There is nothing to claim");
    own.claimed = info->ClaimedWith(milestone, own.claimed);
    protos::ClaimReferralPrizesResponse response;
    *response.mutable_rewards() =
        info->PrizeOf(milestone, Rules::IsAllBuilt(turn.player.park, turn.rules.parks));
    for (const protos::PlayerAward& award : response.rewards().awards()) turn.Give(award);
    *response.mutable_referralstate() = Referrals(turn);
    return response;
}

void TellAtStart(Turn& turn, protos::StartupResponse& response) {
    *response.mutable_player_data()->mutable_unseen_referred_players() = TellOfNewcomers(turn);
}

void Hear(Turn& turn, Deed deed, int /*count*/) {
    if (deed == Deed::GameBegun) NoteThatTheyAreKnown(turn);
    if (deed == Deed::LevelWon) CountForSender(turn);
}

}  // namespace

// Brings players together, and pays those whose friends join by their invitation.
Feature Friends() {
    return {.routes = {{FriendsRoutes::Get, List},
                       {FriendsRoutes::Invite, Invite},
                       {FriendsRoutes::Accept, Accept},
                       {FriendsRoutes::InviteFacebookFriends, InviteFacebookFriends},
                       {FriendsRoutes::LinkPlayerToInviter, LinkToInviter},
                       {FriendsRoutes::GetUnseenReferredPlayers, GetUnseen},
                       {FriendsRoutes::ClaimReferralPrizes, ClaimPrize}},
            .tellAtStart = TellAtStart,
            .hear = Hear,
            .forDevelopers = {{FriendsRoutes::AddFriend, AddFriend}},
            .remembers = {Memory::Of<Invitation>, Memory::Of<Invited>, Memory::Of<Newcomer>}};
}

}  // namespace Backend::Routes
