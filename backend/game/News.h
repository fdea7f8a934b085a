#pragma once

#include <utility>
#include <vector>

#include "backend/Database.h"
#include "backend/Players.h"
#include "engine/core/DateTime.h"

namespace protos {
enum NewsType : int;
}

namespace Backend {

// What a visitor did in a player's park.
struct NewsItem {
    std::string visitor;  // a player's id, or a bot's
    protos::NewsType type{};
    int coins = 0;  // that a raid took
    int place = 0;  // of the attacked building
    Engine::DateTime at;
    std::int64_t id = 0;  // later ones have higher numbers
};

// Tells players who was there.
class News {
public:
    explicit News(Database& database);

    void Add(const Player& player, const NewsItem& item);
    // Who has got some since the last call.
    std::vector<Player> TakeVisited() { return std::exchange(visited, {}); }
    // Newest first.
    std::vector<NewsItem> Latest(const Player& player);
    std::vector<NewsItem> Unacknowledged(const Player& player);
    // Who has attacked lately, each once.
    std::vector<std::string> Attackers(const Player& player);
    // How often all other players together have come within a day before this. What a clock that was ahead
    // has noted doesn't count.
    int AttacksByPlayers(const Player& player, std::size_t place, Engine::DateTime now);
    int RaidsByPlayers(const Player& player, Engine::DateTime now);
    void Acknowledge(const Player& player, std::int64_t id);

private:
    Database& database;
    std::vector<Player> visited;
};

}  // namespace Backend
