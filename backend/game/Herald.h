#pragma once

#include "backend/game/GameGuest.h"
#include "backend/game/GameWorld.h"
#include "backend/live/Triggers.h"

namespace Backend {

// Lets bots come by while somebody plays, and tells players of every visit. Both happen in the park alone,
// and one visit after the other, as the game shows no more.
class Herald {
public:
    Herald(GameWorld& world, Database& database) : world(world), database(database), triggers(database) {}

    void LetBotsCome(GameGuest& guest);
    void Tell(GameGuest& guest);
    // What live offers want of the player.
    void PushTriggers(GameGuest& guest);

private:
    // Whether it is time. The first wait begins with the first question.
    bool IsDue(std::chrono::nanoseconds& next);
    void PushAttack(GameGuest& guest, const GamePlayer& player, const NewsItem& visit);
    void PushRaid(GameGuest& guest, const GamePlayer& player, const NewsItem& visit);

    GameWorld& world;
    Database& database;
    Live::Triggers triggers;
};

}  // namespace Backend
