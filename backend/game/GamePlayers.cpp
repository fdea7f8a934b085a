#include "backend/game/GamePlayers.h"

#include "engine/core/Clock.h"

namespace Backend {

GamePlayers::GamePlayers(Database& database, const Rules::Rulebook& rules, Engine::Random& random)
    : database(database),
      rules(rules),
      random(random),
      players(database, "players", "tenant, id"),
      buildings(database, "buildings", "tenant, player, place") {
    database.Run("CREATE UNIQUE INDEX IF NOT EXISTS player_codes ON players (code)");
}

std::optional<GamePlayer> GamePlayers::Find(const Player& who) {
    std::vector<GamePlayer> found = players.Find("WHERE tenant = ? AND id = ?", {who.tenant, who.id});
    if (found.empty()) return {};
    GamePlayer& player = found.front();
    for (BuildingRow& row :
         buildings.Find("WHERE tenant = ? AND player = ? ORDER BY place", {who.tenant, who.id})) {
        player.buildings.push_back({row.level, row.healthy});
        player.attackers.push_back(std::move(row.attacker));
    }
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
    database.Run("DELETE FROM buildings WHERE tenant = ? AND player = ? AND place >= ?",
                 {player.tenant, player.id, player.buildings.size()});
    for (std::size_t place = 0; place < player.buildings.size(); ++place) {
        const Rules::Building& building = player.buildings[place];
        buildings.Save({player.tenant, player.id, static_cast<int>(place), building.level, building.isHealthy,
                        player.attackers[place]});
    }
}

void GamePlayers::Remove(const Player& who) {
    const auto remove = [&](const std::string& table, const std::string& column) {
        database.Run("DELETE FROM " + table + " WHERE tenant = ? AND " + column + " = ?",
                     {who.tenant, who.id});
    };
    for (const char* table : {"players", "tokens", "accounts"}) remove(table, "id");
    // All services name players like this in what they remember, also of the dealings between two of them.
    for (const Row& place : database.Run(
             "SELECT tables.name, columns.name FROM sqlite_master AS tables, pragma_table_info(tables.name) "
             "AS "
             "columns WHERE tables.type = 'table' AND columns.name IN ('player', 'account', 'friend', "
             "'sender', 'receiver') AND EXISTS (SELECT 1 FROM pragma_table_info(tables.name) WHERE name = "
             "'tenant')"))
        remove(place[0], place[1]);
}

std::optional<GamePlayer> GamePlayers::Draw(const Player& visitor, int fromLevel) {
    const std::string open =
        "FROM players WHERE tenant = ? AND id <> ? AND matchLevel >= ? AND EXISTS (SELECT 1 FROM buildings "
        "WHERE buildings.tenant = players.tenant AND player = players.id AND level > 0)";
    const Row count =
        database.Run("SELECT count(*) " + open, {visitor.tenant, visitor.id, fromLevel}).front();
    if (count.Number(0) == 0) return {};
    const int drawn = random.Int(static_cast<int>(count.Number(0)));
    const std::vector<Row> found = database.Run("SELECT id " + open + " ORDER BY id LIMIT 1 OFFSET ?",
                                                {visitor.tenant, visitor.id, fromLevel, drawn});
    return Find({visitor.tenant, found.front()[0]});
}

// Short enough to be told to a friend, without letters that look like others.
std::string GamePlayers::NewCode() {
    constexpr std::string_view letters = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789";
    std::string code;
    do {
        code.clear();
        while (code.size() < 8) code += letters[static_cast<std::size_t>(random.Int(letters.size()))];
    } while (!database.Run("SELECT 1 FROM players WHERE code = ?", {code}).empty());
    return code;
}

}  // namespace Backend
