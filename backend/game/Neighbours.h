#pragma once

#include "backend/game/GamePlayers.h"
#include "protocol/attack.pb.h"

namespace Backend {

// Everybody whom a player can meet: others who play on these servers, and bots, so that nobody is ever alone.
// Bots have no rows anywhere. Each lives where its visitor does, and has built up to some stage there.
class Neighbours {
public:
    Neighbours(GamePlayers& players, const Rules::Rulebook& rules, Engine::Random& random)
        : players(players),
          rules(rules),
          random(random) {}

    // The bot with this id, "bot-0" or "bot-1"; none for a player's.
    const Rules::BotDefinition* Bot(const std::string& id) const;
    std::string DrawBot();
    static std::string IdOf(std::size_t bot);
    // For developers: whom players find when they look for somebody.
    enum class Company { Anybody, Players, Bots };
    Company company = Company::Anybody;

    // Who they are, as another one sees them. Somebody who has left keeps no name.
    protos::PublicProfile Profile(const std::string& id, const GamePlayer& visitor);

    protos::OpponentInfo DrawRival(const GamePlayer& visitor);
    // None for somebody who has left, or has nothing that could be hit.
    std::optional<protos::OpponentInfo> Rival(const std::string& id, const GamePlayer& visitor);
    // Whom the next raid hits, and the most that it can bring.
    void DrawRaidTarget(GamePlayer& raider);
    protos::RaidNextTarget RaidTarget(const GamePlayer& raider);

private:
    std::optional<GamePlayer> DrawPlayer(const GamePlayer& visitor, int fromLevel);
    protos::PublicProfile ProfileOf(const GamePlayer& player) const;
    protos::OpponentInfo Describe(const GamePlayer& player) const;
    GamePlayer Imagine(const std::string& bot, const GamePlayer& visitor) const;

    GamePlayers& players;
    const Rules::Rulebook& rules;
    Engine::Random& random;
};

protos::ParkState DescribePark(const GamePlayer& player);

}  // namespace Backend
