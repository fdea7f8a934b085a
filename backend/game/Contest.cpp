/*
 * Fills a contest's group up with bots and finds places in its ranking. Rank collects the players,
 * has AddBots fill the open seats and only then drops the nobodies, so that these still keep bots
 * out.
 */
#include "backend/game/Contest.h"

#include "engine/core/Crypto.h"

namespace Backend {
namespace {

// No account may be called like a bot, and bots have numbers.
constexpr std::string_view nobody = "bot-nobody-";

}  // namespace

// Equal points still get different ranks, by their order in the list. Whoever isn't in it gets one
// more than its size.
int RankOf(const std::string& player, const std::vector<Contestant>& ranking) {
    return static_cast<int>(std::ranges::find(ranking, player, &Contestant::id) - ranking.begin()) + 1;
}

protos::LeaderboardEntry Describe(const Turn& turn, const Contestant& one, int rank) {
    protos::LeaderboardEntry entry;
    entry.set_player_id(one.id);
    *entry.mutable_profile() = turn.world.neighbours.Profile(one.id, turn.player);
    entry.set_score(one.points);
    entry.set_rank(rank);
    return entry;
}

// Random, because the player is part of a seat's key: two who left the same group keep two rows.
std::string Contest::NewNobody() { return std::string(nobody) + Engine::ToHex(Engine::SecretBytes(16)); }

bool Contest::IsNobody(const std::string& id) { return id.starts_with(nobody); }

void Contest::AddBots(const Turn& turn, const ContestSeat& own, int bestBot,
                      std::vector<Contestant>& group) const {
    std::string id = name;
    for (const int part : {own.number, own.division, own.place}) id += '-' + std::to_string(part);
    // With 10 seats and a group of 3, the loop runs from 2 to 8 and adds seven bots.
    const int bots = seats - 1;
    const Rules::ContestBots others(id, bots, bestBot, turn.rules.events.calendar.Run(name, own.number));
    // The first player is nobody's successor.
    for (int seat = static_cast<int>(group.size()) - 1; seat < bots; ++seat) {
        const std::size_t person = others.Person(seat, turn.rules.bots.All().size());
        // Points are rounded down to a step: with steps of 5, 17 become 15.
        group.push_back({Neighbours::IdOf(person), others.Score(seat, turn.now) / step * step});
    }
}

}  // namespace Backend
