/*
 * Runs an event in which deeds add to a score, and the score opens islands whose treasures are
 * claimed in order. Hear raises the score of the stored Voyage, Claim moves its count of claimed
 * islands forward, and Describe turns both into the answer, with friends or bots beside the
 * player. EnterAndDescribe lets the player into the next run, but only when nothing reached in the
 * last is still unclaimed. The milestones have to be sorted by rising required_criteria, since
 * Claim stops at the first one out of reach.
 */
#include "backend/game/LiveEvent.h"
#include "protocol/primitives.pb.h"
#include "protocol/routes/TreasureHuntRoutes.h"
#include "rules/events/ContestBots.h"
#include "rules/events/TreasureHuntInfo.h"

namespace Backend::Routes {
namespace {

using Rivoze::Server::Routes::TreasureHuntRoutes;

constexpr LiveEvent treasureHunt{"treasure-hunt", "treasure_hunt"};

struct Voyage : Attendance {
    static constexpr auto table = "treasureHunt";
    static auto Fields() {
        return Attendance::Fields() + Engine::Members<&Voyage::score, &Voyage::claimed>();
    }

    int score = 0;
    // Also the index of the next island to claim, so islands are never skipped.
    int claimed = 0;  // islands whose treasure the player has
};

// The one that the player is in, or was in last: its treasures wait for them.
const protos::TreasureHuntEvent* EventOf(Turn& turn) {
    const Voyage& voyage = turn.Own<Voyage>();
    const auto* info = treasureHunt.Find<Rules::TreasureHuntInfo>(turn);
    if (!info || voyage.number < 0) return nullptr;
    // Runs beyond the list start over: content 7 with 3 events picks index 1. The list must not be
    // empty, as the remainder divides by its size.
    return &info->events[static_cast<std::size_t>(treasureHunt.RunOf(turn, voyage).content) %
                         info->events.size()];
}

protos::TreasureHuntPlayer Boat(Turn& turn, const std::string& id, int score) {
    protos::TreasureHuntPlayer boat;
    *boat.mutable_profile() = turn.world.neighbours.Profile(id, turn.player);
    boat.set_score(score);
    return boat;
}

// Friends who take part, and bots where these are too few.
void AddCompanions(Turn& turn, const Voyage& voyage, protos::PlayerTreasureHuntData& data) {
    constexpr int fewest = 2, most = 3;
    const std::string& tenant = turn.player.tenant;
    auto& companions = *data.mutable_participantplayers();
    for (const std::string& friendsId : turn.world.friendships.Of({tenant, turn.player.id})) {
        // A full boatload needs no bots, so leaving here skips nothing below.
        if (companions.size() == most) return;
        const auto theirs = turn.world.memory.Find<Voyage>({tenant, friendsId});
        if (theirs.number == voyage.number) *companions.Add() = Boat(turn, friendsId, theirs.score);
    }
    // Find is dereferenced unchecked: Describe calls this only after EventOf has found the same
    // info. The voyage's number and the player's id make the name differ from run to run and from
    // player to player.
    const Rules::ContestBots bots("treasure-hunt-" + std::to_string(voyage.number) + '-' + turn.player.id,
                                  fewest, treasureHunt.Find<Rules::TreasureHuntInfo>(turn)->bestBot,
                                  treasureHunt.RunOf(turn, voyage));
    // Bots fill the seats after the friends: with one friend only seat 1 is a bot's, with none
    // seats 0 and 1 are.
    for (int seat = companions.size(); seat < fewest; ++seat) {
        const std::size_t person = bots.Person(seat, turn.rules.bots.All().size());
        *companions.Add() = Boat(turn, Neighbours::IdOf(person), bots.Score(seat, turn.now));
    }
}

// One without a name says that there was none yet.
protos::TreasureHunt Describe(Turn& turn) {
    protos::TreasureHunt hunt;
    const protos::TreasureHuntEvent* event = EventOf(turn);
    if (!event) return hunt;
    const Voyage& voyage = turn.Own<Voyage>();
    *hunt.mutable_details() = *event;
    treasureHunt.Announce(turn, voyage, *hunt.mutable_details());
    // With criteria 10, 30 and 60, a score of 40 has reached 2 islands; if one is claimed, the
    // second is still owed.
    const auto reached = std::ranges::count_if(
        event->rewarding_milestones(),
        [&](const protos::Milestone& island) { return island.required_criteria() <= voyage.score; });
    protos::PlayerTreasureHuntData& data = *hunt.mutable_player_data();
    data.set_total_score(voyage.score);
    // Also true when no island was reached, 0 being no less than 0, so an idle voyage doesn't hold
    // back the next.
    data.set_is_claimed(voyage.claimed >= reached);
    *data.mutable_player() = Boat(turn, turn.player.id, voyage.score);
    AddCompanions(turn, voyage, data);
    return hunt;
}

// The next one begins once the game has claimed what was reached in the last, which it does at once.
protos::TreasureHunt EnterAndDescribe(Turn& turn) {
    Voyage& voyage = turn.Own<Voyage>();
    protos::TreasureHunt last = Describe(turn);
    const bool isOwed = last.has_player_data() && !last.player_data().is_claimed();
    // The debt is checked first because entering would move the voyage on before its treasures
    // were claimed.
    if (isOwed || !treasureHunt.IsNew(turn, voyage)) return last;
    treasureHunt.Enter(turn, voyage);
    return Describe(turn);
}

// Of all islands that the player has reached since the last time.
protos::TreasureHuntCollectResponse Claim(Turn& turn) {
    Voyage& voyage = turn.Own<Voyage>();
    protos::TreasureHuntCollectResponse response;
    const protos::TreasureHunt hunt = Describe(turn);
    const auto& islands = hunt.details().rewarding_milestones();
    // Goes on from the stored count, so a repeated claim gives nothing twice. Without an event the
    // list is empty and the answer holds no rewards.
    for (; voyage.claimed < islands.size(); ++voyage.claimed) {
        const protos::Milestone& island = islands[voyage.claimed];
        if (island.required_criteria() > voyage.score) break;
        turn.Give(island.reward());
        *response.add_rewards() = island.reward();
    }
    *response.mutable_treasure_hunt() = Describe(turn);
    return response;
}

void Hear(Turn& turn, Deed deed, int count) {
    Voyage& voyage = turn.Own<Voyage>();
    const auto* info = treasureHunt.Find<Rules::TreasureHuntInfo>(turn);
    if (!info || !treasureHunt.IsOn(turn, voyage)) return;
    const Rules::TreasureHuntInfo::Points& points = info->points;
    const int way = deed == Deed::LevelWon   ? points.win
                    : deed == Deed::RivalHit ? points.hit
                    : deed == Deed::Raided   ? points.raid
                                             : 0;
    // Widened before multiplying, so that a large count can't overflow int. Other deeds have a way
    // of 0 and add nothing.
    Change(voyage.score, std::int64_t{way} * count);
}

void EndInSeconds(Turn& turn, const protos::SingleInt64& seconds) {
    treasureHunt.EndIn(turn, turn.Own<Voyage>(), seconds.value());
}

}  // namespace

// The player's boat sails from island to island with all that they do, and each has a treasure.
Feature TreasureHunt() {
    // Nothing is told at the start of the game: a voyage begins when the Get route is asked.
    return {.routes = {{TreasureHuntRoutes::Get, EnterAndDescribe}, {TreasureHuntRoutes::Claim, Claim}},
            .hear = Hear,
            .forDevelopers = {{TreasureHuntRoutes::EndEventInSeconds, EndInSeconds}},
            .remembers = {Memory::Of<Voyage>}};
}

}  // namespace Backend::Routes
