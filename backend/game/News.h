#pragma once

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
    // Newest first.
    std::vector<NewsItem> Latest(const Player& player);
    std::vector<NewsItem> Unacknowledged(const Player& player);
    // Who has attacked lately, each once.
    std::vector<std::string> Attackers(const Player& player);
    void Acknowledge(const Player& player, std::int64_t id);

private:
    Database& database;
};

}  // namespace Backend
