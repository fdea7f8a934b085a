#include "backend/live/Triggers.h"

namespace Backend::Live {

Triggers::Triggers(Database& database) : database(database) {
    database.Run(
        "CREATE TABLE IF NOT EXISTS triggers (number INTEGER PRIMARY KEY, tenant TEXT, player TEXT, action "
        "TEXT)");
    database.Run("CREATE INDEX IF NOT EXISTS triggers_of_player ON triggers (tenant, player)");
}

void Triggers::Add(const Player& player, const std::string& action) {
    database.Run("INSERT INTO triggers (tenant, player, action) VALUES (?, ?, ?)",
                 {player.tenant, player.id, action});
}

std::vector<std::string> Triggers::Take(const Player& player) {
    std::vector<std::string> actions;
    for (const Row& row :
         database.Run("SELECT action FROM triggers WHERE tenant = ? AND player = ? ORDER BY number",
                      {player.tenant, player.id})) {
        actions.push_back(row[0]);
    }
    if (!actions.empty()) {
        database.Run("DELETE FROM triggers WHERE tenant = ? AND player = ?", {player.tenant, player.id});
    }
    return actions;
}

}  // namespace Backend::Live
