/*
 * Keeps a log in the database of what visitors did to each player, and answers questions about it.
 * Add writes a visit, notes its player for TakeVisited and drops that player's oldest rows, which
 * keeps the table small. The noted players are held in memory alone, so a restart forgets them,
 * while rows that nobody has acknowledged remain. Ids give the order of arrival, and `at` the time
 * that is shown.
 */
#include "backend/game/News.h"

#include "protocol/news.pb.h"

namespace Backend {
namespace {

constexpr int mostRemembered = 50, mostAttackers = 10;

// Goes by position: a query must select visitor, type, coins, place, at and id in just this order.
std::vector<NewsItem> Read(const std::vector<Row>& rows) {
    std::vector<NewsItem> items;
    items.reserve(rows.size());
    for (const Row& row : rows) {
        items.push_back({.visitor = row[0],
                         .type = static_cast<protos::NewsType>(row.Number(1)),
                         .coins = static_cast<int>(row.Number(2)),
                         .place = static_cast<int>(row.Number(3)),
                         .at = Engine::DateTime::FromUnix(std::chrono::milliseconds(row.Number(4))),
                         .id = row.Number(5)});
    }
    return items;
}

}  // namespace

News::News(Database& database) : database(database) {
    // Leaves an existing table as it is, so a column added here doesn't reach a database that
    // already has one.
    database.Run(
        "CREATE TABLE IF NOT EXISTS news (id INTEGER PRIMARY KEY, tenant, player, visitor, type, coins, "
        "place, at, "
        "isAcknowledged)");
    database.Run("CREATE INDEX IF NOT EXISTS news_of_player ON news (tenant, player)");
}

void News::Add(const Player& player, const NewsItem& item) {
    database.Run(
        "INSERT INTO news (tenant, player, visitor, type, coins, place, at, isAcknowledged) "
        "VALUES (?, ?, ?, ?, ?, ?, ?, 0)",
        {player.tenant, player.id, item.visitor, static_cast<int>(item.type), item.coins, item.place,
         item.at.UnixMilliseconds()});
    // Somebody visited twice between two calls of TakeVisited stands here twice.
    visited.push_back(player);
    // The 51st visit removes the row with the lowest id, acknowledged or not. Going by id instead
    // of `at` keeps the latest arrival even where the clock was set back.
    database.Run(
        "DELETE FROM news WHERE tenant = ? AND player = ? AND id NOT IN "
        "(SELECT id FROM news WHERE tenant = ? AND player = ? ORDER BY id DESC LIMIT ?)",
        {player.tenant, player.id, player.tenant, player.id, mostRemembered});
}

std::vector<NewsItem> News::Latest(const Player& player) {
    // The id settles the order of visits within the same millisecond.
    return Read(
        database.Run("SELECT visitor, type, coins, place, at, id FROM news WHERE tenant = ? AND player = ? "
                     "ORDER BY at DESC, id DESC",
                     {player.tenant, player.id}));
}

std::vector<NewsItem> News::Unacknowledged(const Player& player) {
    return Read(
        database.Run("SELECT visitor, type, coins, place, at, id FROM news WHERE tenant = ? AND player = ? "
                     "AND isAcknowledged = 0 ORDER BY at DESC, id DESC",
                     {player.tenant, player.id}));
}

std::vector<std::string> News::Attackers(const Player& player) {
    std::vector<std::string> attackers;
    // Whatever isn't a raid counts as an attack, by bots as well. After visits by A, B and A
    // again, max(id) puts A first.
    for (const Row& row :
         database.Run("SELECT visitor FROM news WHERE tenant = ? AND player = ? AND type <> ? "
                      "GROUP BY visitor ORDER BY max(id) DESC LIMIT ?",
                      {player.tenant, player.id, static_cast<int>(protos::NEWS_RAID), mostAttackers}))
        attackers.push_back(row[0]);
    return attackers;
}

int News::AttacksByPlayers(const Player& player, std::size_t place, Engine::DateTime now) {
    // A visit exactly one day old no longer counts, while one at this very moment does. The
    // pattern must agree with Player::botPrefix. As Add keeps 50 rows, the result can't be higher.
    // A count yields one row even if nothing matches, hence the plain [0].
    return static_cast<int>(
        database
            .Run("SELECT count(*) FROM news WHERE tenant = ? AND player = ? AND at > ? AND at <= ? "
                 "AND type <> ? AND place = ? AND visitor NOT GLOB 'bot-*'",
                 {player.tenant, player.id, (now - std::chrono::days(1)).UnixMilliseconds(),
                  now.UnixMilliseconds(), static_cast<int>(protos::NEWS_RAID), place})[0]
            .Number(0));
}

int News::RaidsByPlayers(const Player& player, Engine::DateTime now) {
    // The same window as for attacks, but over the whole park, without regard to a place.
    return static_cast<int>(
        database
            .Run("SELECT count(*) FROM news WHERE tenant = ? AND player = ? AND at > ? AND at <= ? "
                 "AND type = ? AND visitor NOT GLOB 'bot-*'",
                 {player.tenant, player.id, (now - std::chrono::days(1)).UnixMilliseconds(),
                  now.UnixMilliseconds(), static_cast<int>(protos::NEWS_RAID)})[0]
            .Number(0));
}

void News::Acknowledge(const Player& player, std::int64_t id) {
    // Tenant and player stand beside the id so that nobody acknowledges the news of others. The
    // row stays, and Latest still returns it.
    database.Run("UPDATE news SET isAcknowledged = 1 WHERE tenant = ? AND player = ? AND id = ?",
                 {player.tenant, player.id, id});
}

}  // namespace Backend
