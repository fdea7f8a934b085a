#pragma once

#include <optional>
#include <set>

#include "backend/Players.h"
#include "backend/RecordTable.h"
#include "backend/game/GamePlayer.h"
#include "engine/core/Random.h"
#include "rules/Rulebook.h"

namespace Backend {

struct Settings;

// Where all who play are remembered.
class GamePlayers {
public:
    GamePlayers(Database& database, const Settings& settings, const Rules::Rulebook& rules,
                Engine::Random& random);

    std::optional<GamePlayer> Find(const Player& who);
    GamePlayer Make(const Player& who);
    void Save(const GamePlayer& player);
    // With all that any of the servers knows of them.
    void Remove(const Player& who);

    // Some other player whose park is worth a visit, and who has played on past this level. None when there
    // is hardly any.
    std::optional<GamePlayer> Draw(const Player& visitor, int fromLevel);
    // So many others at most who have come about as far as this player, the nearest first.
    std::vector<std::string> Nearest(const GamePlayer& to, std::size_t most,
                                     const std::set<std::string>& without);

private:
    struct BuildingRow {
        static auto Fields() {
            using Own = BuildingRow;
            return Engine::Members<&Own::tenant, &Own::player, &Own::place, &Own::level, &Own::healthy,
                                   &Own::attacker>();
        }
        std::string tenant, player;
        int place = 0, level = 0;
        bool healthy = true;
        std::string attacker;
    };
    std::string RandomCode();
    std::string NewCode();

    Database& database;
    const Settings& settings;
    const Rules::Rulebook& rules;
    Engine::Random& random;
    RecordTable<GamePlayer> players;
    RecordTable<BuildingRow> buildings;
};

}  // namespace Backend
