#include <algorithm>

#include "backend/game/Feature.h"
#include "protocol/routes/AttackRoutes.h"

namespace Backend::Routes {
namespace {

using Rivoze::Server::Routes::AttackRoutes;

protos::AttackRandomProfileResponse DrawRival(Turn& turn) {
    protos::AttackRandomProfileResponse response;
    *response.mutable_attackee() = turn.world.neighbours.DrawRival(turn.player);
    return response;
}

// Of these players, those who have something that could be hit.
google::protobuf::RepeatedPtrField<protos::OpponentInfo> Rivals(Turn& turn,
                                                                const std::vector<std::string>& ids) {
    google::protobuf::RepeatedPtrField<protos::OpponentInfo> rivals;
    for (const std::string& id : ids) {
        if (auto rival = turn.world.neighbours.Rival(id, turn.player)) *rivals.Add() = std::move(*rival);
    }
    return rivals;
}

// Whoever has attacked this player may be paid back.
protos::AttackRevengeListResponse GetRevengeList(Turn& turn) {
    protos::AttackRevengeListResponse response;
    *response.mutable_revenge_profiles() =
        Rivals(turn, turn.world.news.Attackers({turn.player.tenant, turn.player.id}));
    return response;
}

protos::AttackFriendsListResponse GetFriendsList(Turn& turn) {
    protos::AttackFriendsListResponse response;
    *response.mutable_attackable_friends() =
        Rivals(turn, turn.world.friendships.Of({turn.player.tenant, turn.player.id}));
    return response;
}

protos::AttackGetPlayersResponse GetPlayers(Turn& turn) {
    protos::AttackGetPlayersResponse response;
    *response.mutable_revenge_list() = GetRevengeList(turn).revenge_profiles();
    *response.mutable_friends_list() = GetFriendsList(turn).attackable_friends();
    // And somebody else, even where few players live.
    protos::OpponentInfo& stranger = *response.mutable_random_profile();
    const auto isStranger = [&stranger](const protos::OpponentInfo& attacker) {
        return attacker.public_profile().player_id() == stranger.public_profile().player_id();
    };
    constexpr int attempts = 20;
    for (int i = 0; i < attempts; ++i) {
        stranger = turn.world.neighbours.DrawRival(turn.player);
        if (std::ranges::none_of(response.revenge_list(), isStranger)) break;
    }
    return response;
}

// True when nothing blocks it. Whom nobody knows counts as a bot, as does the player, and whoever is left in
// peace: the attacker sees no difference.
bool Strike(Turn& turn, const protos::AttackRequest& request) {
    const Player target{turn.player.tenant, request.player_id()};
    auto rival = target.id == turn.player.id ? std::nullopt : turn.world.players.Find(target);
    const std::optional<bool> isHit =
        rival ? turn.world.visits.AttackByPlayer(*rival, turn.player.id,
                                                 static_cast<std::size_t>(request.building_id()), turn.now)
              : std::nullopt;
    if (!isHit) {
        const Rules::StarProgressionTrail trail(turn.rules.starProgression, turn.player.starRecord);
        return turn.rules.attack.GetBotAttackResult(trail, turn.world.random).success;
    }
    turn.world.players.Save(*rival);
    return *isHit;
}

// The game takes the reward as its own. An attack without a full bin hits nobody and brings nothing; it isn't
// refused, as the game would come back to it for ever.
protos::AttackResponse Attack(Turn& turn, const protos::AttackRequest& request) {
    GamePlayer& player = turn.player;
    protos::AttackResponse response;
    const auto fills = Rules::BinAwardInfo::CalculateAwards(player.attackBin, 0, player.attackBinSize);
    if (fills.multiplier > 0) {
        // Who attacks for the first time has waited long for it. A shield still does its work, but nobody
        // hears of that.
        const bool isHit = Strike(turn, request) || !player.hasAttacked;
        player.hasAttacked = true;
        if (isHit && !player.wasHasty) turn.Note(Deed::RivalHit);
        const Rules::StarProgressionTrail trail(turn.rules.starProgression, player.starRecord);
        response.set_blocked(!isHit);
        response.set_reward(std::int64_t{trail.GetShutDownBaseReward(isHit)} * fills.multiplier);
        response.set_gain(NameGain("attack", turn.now));
        player.attackBin = fills.binLevel;
        player.attackBinSize = turn.rules.attack.GetLevelBinSize(player.matchLevel);
    } else {
        response.set_blocked(true);
    }
    response.set_new_coins(player.coins);
    response.set_new_attack_bin_amount(player.attackBin);
    response.set_new_attack_bin_size(player.attackBinSize);
    return response;
}

}  // namespace

// Deals out rivals, and lets players hit each other's parks.
Feature Attacks() {
    return {.routes = {{AttackRoutes::GetRandomProfile, DrawRival},
                       {AttackRoutes::GetPlayers, GetPlayers},
                       {AttackRoutes::GetRevengeList, GetRevengeList},
                       {AttackRoutes::GetFriendsList, GetFriendsList},
                       {AttackRoutes::Attack, Attack}}};
}

}  // namespace Backend::Routes
