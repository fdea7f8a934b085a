/*
 * Remembers in the database what each device of a player was last answered, so that a repeated
 * request gets the same words. The constructor creates the table and then moves over what an older
 * store holds, so both are done before the first Find or Keep. Keep replaces the device's row and
 * trims the player's list, while Find goes by the request's number and doesn't ask for the device.
 */
#include "backend/game/QueuedAnswers.h"

#include "backend/Bounds.h"
#include "engine/core/Clock.h"

namespace Backend {

// Nobody plays on more devices.
constexpr int mostDevices = 10;
// What pays is told in a few words. What is longer only tells something, and can be told again.
constexpr std::size_t longestAnswer = Bounds::longestUsual / mostDevices;

QueuedAnswers::QueuedAnswers(Database& database) : database(database) {
    database.Run(
        "CREATE TABLE IF NOT EXISTS queuedAnswers (tenant TEXT, player TEXT, device TEXT, request INTEGER, "
        "answer TEXT, answeredAt INTEGER, PRIMARY KEY (tenant, player, device)) WITHOUT ROWID");
    TakeOverOlder();
}

// Older stores have one for each player, in the player's own row.
void QueuedAnswers::TakeOverOlder() {
    if (database.Run("SELECT 1 FROM pragma_table_info('players') WHERE name = 'queuedAnswer'").empty())
        return;
    // Copying must come before the columns are dropped, and both belong together: once the column
    // is gone, the next start takes nothing over.
    Transaction transaction(database);
    // Older rows name no device, so theirs is empty. Their time 0 makes them the first to go when
    // there are too many.
    database.Run(
        "INSERT OR REPLACE INTO queuedAnswers SELECT tenant, id, '', queuedRequest, queuedAnswer, 0 FROM "
        "players WHERE queuedRequest >= 0");
    for (const char* column : {"queuedRequest", "queuedAnswer"})
        database.Run(std::string("ALTER TABLE players DROP COLUMN ") + column);
    transaction.Commit();
}

std::optional<std::string> QueuedAnswers::Find(const Player& who, std::uint32_t request) const {
    const std::vector<Row> found =
        database.Run("SELECT answer FROM queuedAnswers WHERE tenant = ? AND player = ? AND request = ?",
                     {who.tenant, who.id, request});
    return found.empty() ? std::nullopt : std::optional(found.front()[0]);
}

void QueuedAnswers::Keep(const Player& who, const std::string& device, std::uint32_t request,
                         const std::string& answer) {
    // The device's former row stays then, and Find has nothing for the new request.
    if (answer.size() > longestAnswer) return;
    database.Run(
        "INSERT OR REPLACE INTO queuedAnswers VALUES (?, ?, ?, ?, ?, ?)",
        {who.tenant, who.id, device, request, answer, Engine::Clock::Current().UtcNow().UnixMilliseconds()});
    // Skips the ten newest and deletes the rest, so an eleventh device pushes out the one answered
    // longest ago. SQLite takes an OFFSET only after a LIMIT, and -1 sets none.
    database.Run(
        "DELETE FROM queuedAnswers WHERE tenant = ? AND player = ? AND device IN (SELECT device FROM "
        "queuedAnswers WHERE tenant = ? AND player = ? ORDER BY answeredAt DESC LIMIT -1 OFFSET ?)",
        {who.tenant, who.id, who.tenant, who.id, mostDevices});
}

}  // namespace Backend
