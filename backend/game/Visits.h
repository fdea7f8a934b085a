#pragma once

#include "backend/game/Neighbours.h"
#include "backend/game/News.h"

namespace Backend {

// What visitors do in a player's park, and when bots come by. Whoever lost something reads about it in the
// news.
class Visits {
public:
    Visits(Neighbours& neighbours, News& news, const Rules::Rulebook& rules, Engine::Random& random)
        : neighbours(neighbours),
          news(news),
          rules(rules),
          random(random) {}

    // By other players, whose games may say anything: in a day all of them together hit each attraction only
    // so often, and beginners are left in peace. None when they are; false when a shield blocks it.
    std::optional<bool> AttackByPlayer(GamePlayer& player, const std::string& visitor, std::size_t place,
                                       Engine::DateTime at);
    void RaidByPlayer(GamePlayer& player, const std::string& visitor, Engine::DateTime at);

    // By a bot. False when there is nothing to break or to take, or the player is still left in peace.
    bool AttackByBot(GamePlayer& player, Engine::DateTime at);
    bool RaidByBot(GamePlayer& player, Engine::DateTime at);

    // The player goes away.
    void DrawWaits(GamePlayer& player, Engine::DateTime now);
    // The player is back: all happens that would have since.
    void CatchUp(GamePlayer& player, Engine::DateTime now);

private:
    // False when a shield blocks it.
    bool Attack(GamePlayer& player, const std::string& visitor, std::size_t place, Engine::DateTime at);
    void Raid(GamePlayer& player, const std::string& visitor, Engine::DateTime at);
    bool MayBeRaided(const GamePlayer& player) const;
    // Of the buildings that may be hit as often as this says, which takes one away from what it chose. None
    // when there is nothing to break, or the player is still left in peace; false when a shield blocks it.
    std::optional<bool> AttackOneOf(GamePlayer& player, std::vector<int>& limits, Engine::DateTime at);

    Neighbours& neighbours;
    News& news;
    const Rules::Rulebook& rules;
    Engine::Random& random;
};

}  // namespace Backend
