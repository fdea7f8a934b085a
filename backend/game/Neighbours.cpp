/*
 * Finds somebody for a player to meet and describes them in messages, whether they are a stored
 * player or a bot. Both take the form of a GamePlayer first, a bot by way of Imagine, so ProfileOf
 * and Describe needn't tell them apart. The id decides which it is: Bot reads a number from it,
 * and other ids are looked up within the visitor's tenant. A raid target is drawn in one step and
 * told in another, and the raider's record holds it in between.
 */
#include "backend/game/Neighbours.h"

#include <algorithm>
#include <charconv>

#include "rules/BotHome.h"

namespace Backend {
const Rules::BotDefinition* Neighbours::Bot(const std::string& id) const {
    if (!id.starts_with(Player::botPrefix)) return nullptr;
    std::size_t number = 0;
    const char *begin = id.data() + Player::botPrefix.size(), *end = id.data() + id.size();
    // Digits must fill the rest of the id, so "bot-7x" is no bot. For "bot-" alone nothing is left
    // unread, which would pass the first test, hence the second.
    const bool isNumber = std::from_chars(begin, end, number).ptr == end && begin != end;
    return isNumber && number < rules.bots.All().size() ? &rules.bots.All()[number] : nullptr;
}

// Needs at least one bot in the rulebook, as Imagine follows the drawn id without a check.
std::string Neighbours::DrawBot() {
    return IdOf(static_cast<std::size_t>(random.Int(static_cast<int>(rules.bots.All().size()))));
}

std::string Neighbours::IdOf(std::size_t bot) { return std::string(Player::botPrefix) + std::to_string(bot); }

protos::PublicProfile Neighbours::Profile(const std::string& id, const GamePlayer& visitor) {
    if (Bot(id)) return ProfileOf(Imagine(id, visitor));
    if (const auto player = players.Find({visitor.tenant, id})) return ProfileOf(*player);
    // Name, level and stars stay unset; the avatar is that of a fresh GamePlayer.
    protos::PublicProfile nobody;
    nobody.set_player_id(id);
    nobody.set_avatar(GamePlayer().avatar);
    return nobody;
}

// Players who could meet do so half of the time, however many bots there are.
std::optional<GamePlayer> Neighbours::DrawPlayer(const GamePlayer& visitor, int fromLevel) {
    // Chance decides only for Anybody. Both callers take an empty result for a bot, so even
    // Players ends with one where nobody is drawn.
    const bool isPlayer = company == Company::Anybody ? random.Int(2) == 0 : company == Company::Players;
    return isPlayer ? players.Draw({visitor.tenant, visitor.id}, fromLevel) : std::nullopt;
}

protos::OpponentInfo Neighbours::DrawRival(const GamePlayer& visitor) {
    const auto player = DrawPlayer(visitor, rules.attack.BotsFromLevel());
    return Describe(player ? *player : Imagine(DrawBot(), visitor));
}

std::optional<protos::OpponentInfo> Neighbours::Rival(const std::string& id, const GamePlayer& visitor) {
    if (Bot(id)) return Describe(Imagine(id, visitor));
    const auto player = players.Find({visitor.tenant, id});
    const auto stands = [](const Rules::Building& building) { return building.level > 0; };
    // An empty list of buildings counts as nothing to hit, just like one where all are at level 0.
    if (!player || std::ranges::none_of(player->buildings, stands)) return {};
    return Describe(*player);
}

protos::PublicProfile Neighbours::ProfileOf(const GamePlayer& player) const {
    protos::PublicProfile profile;
    profile.set_player_id(player.id);
    profile.set_name(player.name);
    profile.set_avatar(player.avatar);
    profile.set_match_level(player.matchLevel);
    profile.set_stars(rules.parks.Stars(player.Place(), player.buildings));
    profile.set_facebook_id(player.facebookId);
    return profile;
}

protos::OpponentInfo Neighbours::Describe(const GamePlayer& player) const {
    protos::OpponentInfo rival;
    *rival.mutable_public_profile() = ProfileOf(player);
    *rival.mutable_park_state() = DescribePark(player);
    return rival;
}

void Neighbours::DrawRaidTarget(GamePlayer& raider) {
    const auto player = DrawPlayer(raider, rules.raids.BotsFromLevel());
    // Only the id is kept. RaidTarget looks the victim up anew, and so shows them as they are by
    // then.
    raider.raidTarget = player ? player->id : DrawBot();
    const Rules::StarProgressionTrail trail(rules.starProgression, raider.starRecord);
    // Drawn once and kept, so that RaidTarget names the same amount however often it is asked.
    raider.raidMost = trail.GetRaidBaseReward(random);
}

protos::RaidNextTarget Neighbours::RaidTarget(const GamePlayer& raider) {
    protos::RaidNextTarget target;
    *target.mutable_victim() = Profile(raider.raidTarget, raider);
    target.set_next_max_reward(raider.raidMost);
    return target;
}

GamePlayer Neighbours::Imagine(const std::string& bot, const GamePlayer& visitor) const {
    // The id must be one that Bot knows.
    const Rules::BotDefinition& person = *Bot(bot);
    GamePlayer player;
    player.id = bot;
    player.name = person.Name();
    player.avatar = person.picture;
    // Bots have no level of their own: the same one is at level 12 for one visitor and at 80 for
    // another.
    player.matchLevel = visitor.matchLevel;
    // `person` points into the list itself, so its distance from the start is the bot's number: 3
    // for the fourth entry, "bot-3".
    const auto number = static_cast<std::size_t>(&person - rules.bots.All().data());
    Rules::BotHome home = Rules::BotHome::Of(number, visitor.Place(), rules.parks);
    player.park = home.place.park;
    player.section = home.place.section;
    player.buildings = std::move(home.buildings);
    return player;
}

protos::ParkState DescribePark(const GamePlayer& player) {
    protos::ParkState park;
    park.set_park_level(player.park);
    park.set_section_level(player.section);
    // Only level and health are sent, so the order of the list is what tells one building from
    // another.
    for (const Rules::Building& building : player.buildings) {
        auto& described = *park.add_buildings();
        described.set_level(building.level);
        described.set_healthy(building.isHealthy);
    }
    return park;
}

}  // namespace Backend
