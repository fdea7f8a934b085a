/*
 * Keeps a player in two tables, one row for the account and one for each building, and makes a
 * single GamePlayer of both: Find joins the rows, Save takes them apart again. Make fills in a
 * newcomer but leaves it to the caller to Save. Draw and Nearest look for others of the same
 * tenant, by chance or by level. Nothing here opens a transaction, so whoever reads, changes and
 * saves holds one around the whole.
 */
#include "backend/game/GamePlayers.h"

#include <algorithm>
#include <iterator>

#include "backend/Service.h"
#include "engine/core/Clock.h"

namespace Backend {

GamePlayers::GamePlayers(Database& database, const Settings& settings, const Rules::Rulebook& rules,
                         Engine::Random& random)
    : database(database),
      settings(settings),
      rules(rules),
      random(random),
      players(database, "players", "tenant, id"),
      buildings(database, "buildings", "tenant, player, place") {
    // Codes are unique over all tenants together, not within each. The two indexes below serve
    // Draw, which walks along the codes, and Nearest, which walks along the levels.
    database.Run("CREATE UNIQUE INDEX IF NOT EXISTS player_codes ON players (code)");
    database.Run("CREATE INDEX IF NOT EXISTS players_by_code ON players (tenant, code)");
    database.Run("CREATE INDEX IF NOT EXISTS players_by_level ON players (tenant, matchLevel)");
}

std::optional<GamePlayer> GamePlayers::Find(const Player& who) {
    std::vector<GamePlayer> found = players.Find("WHERE tenant = ? AND id = ?", {who.tenant, who.id});
    if (found.empty()) return {};
    GamePlayer& player = found.front();
    // Ordered by place, as Save numbers the rows by their index in the vector.
    for (BuildingRow& row :
         buildings.Find("WHERE tenant = ? AND player = ? ORDER BY place", {who.tenant, who.id})) {
        player.buildings.push_back({row.level, row.healthy});
        player.attackers.push_back(std::move(row.attacker));
    }
    // A reference into found: without the move, the whole record would be copied.
    return std::move(player);
}

GamePlayer GamePlayers::Make(const Player& who) {
    GamePlayer player;
    player.tenant = who.tenant;
    player.id = who.id;
    player.code = NewCode();
    player.createdAt = Engine::Clock::Current().UtcNow();
    player.tickets = rules.newPlayer.tickets;
    player.coins = rules.newPlayer.coinGrant;
    player.darts = player.waterGuns = player.mallets = player.tornadoes = rules.newPlayer.boosters;
    player.shieldBinSize = rules.shields.GetInitialBinSize();
    player.attackBinSize = rules.attack.GetInitialBinSize();
    player.raidBinSize = rules.raids.GetInitialBinSize();
    MoveTo(player, {}, rules.parks);
    return player;
}

void GamePlayers::Save(const GamePlayer& player) {
    players.Save(player);
    // Fewer buildings than before would leave old rows behind: going from five to three drops
    // places 3 and 4, and the loop writes 0 to 2. It reads attackers by the same index, so that
    // has to be at least as long as buildings.
    database.Run("DELETE FROM buildings WHERE tenant = ? AND player = ? AND place >= ?",
                 {player.tenant, player.id, player.buildings.size()});
    for (std::size_t place = 0; place < player.buildings.size(); ++place) {
        const Rules::Building& building = player.buildings[place];
        buildings.Save({player.tenant, player.id, static_cast<int>(place), building.level, building.isHealthy,
                        player.attackers[place]});
    }
}

void GamePlayers::Remove(const Player& who) {
    database.Run("DELETE FROM players WHERE tenant = ? AND id = ?", {who.tenant, who.id});
    Forget(who, database, settings);
}

// Codes are random, so that those next to any code are as good as all. However many players there are, only
// some are looked at.
std::optional<GamePlayer> GamePlayers::Draw(const Player& visitor, int fromLevel) {
    // The limit lies inside the inner query, before the other conditions: at most 50 rows on
    // either side of the code are looked at, and it can happen that none of them fits. Both sides
    // are asked because a code may lie near an end: with 3 rows above it, the other side still
    // brings up to 50.
    constexpr int most = 50;
    const std::string code = RandomCode();
    std::vector<Row> found;
    for (const char* side : {"code >= ? ORDER BY code", "code < ? ORDER BY code DESC"}) {
        std::ranges::move(
            database.Run("SELECT id FROM (SELECT * FROM players WHERE tenant = ? AND " + std::string(side) +
                             " LIMIT ?) AS some WHERE id <> ? AND matchLevel >= ? AND EXISTS (SELECT 1 FROM "
                             "buildings WHERE tenant = some.tenant AND player = some.id AND level > 0)",
                         {visitor.tenant, code, most, visitor.id, fromLevel}),
            std::back_inserter(found));
    }
    if (found.empty()) return {};
    return Find({visitor.tenant, found[static_cast<std::size_t>(random.Int(found.size()))][0]});
}

std::vector<std::string> GamePlayers::Nearest(const GamePlayer& to, std::size_t most,
                                              const std::set<std::string>& without) {
    std::vector<std::pair<std::int64_t, std::string>> found;  // by how far they are away
    for (const char* side :
         {"matchLevel >= ? ORDER BY matchLevel", "matchLevel < ? ORDER BY matchLevel DESC"}) {
        // Enough rows to make up for those that are skipped. With most 5 and 2 in without, 8 are
        // read on each side; at most 3 fall away, the player's own among them, and 5 remain if
        // there are so many.
        for (const Row& row : database.Run(
                 "SELECT id, matchLevel FROM players WHERE tenant = ? AND " + std::string(side) + " LIMIT ?",
                 {to.tenant, to.matchLevel, most + without.size() + 1})) {
            if (row[0] != to.id && !without.contains(row[0]))
                found.emplace_back(std::abs(row.Number(1) - to.matchLevel), row[0]);
        }
    }
    // Pairs compare by distance, then by id: seen from level 20, levels 17 and 23 are both 3 away,
    // and the smaller id comes first.
    std::ranges::sort(found);
    std::vector<std::string> nearest;
    for (auto& [distance, id] : found) {
        if (nearest.size() < most) nearest.push_back(std::move(id));
    }
    return nearest;
}

std::string GamePlayers::RandomCode() {
    constexpr std::string_view letters = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789";
    std::string code;
    while (code.size() < 8) code += letters[static_cast<std::size_t>(random.Int(letters.size()))];
    return code;
}

// Short enough to be told to a friend, without letters that look like others.
std::string GamePlayers::NewCode() {
    // Asks across all tenants, like the unique index. The code is not reserved until the player is
    // saved.
    std::string code = RandomCode();
    while (!database.Run("SELECT 1 FROM players WHERE code = ?", {code}).empty()) code = RandomCode();
    return code;
}

}  // namespace Backend
