#pragma once

#include <deque>
#include <optional>

#include "game/park/news/BotVisits.h"

namespace protos {
class PlayerAttackedNotification;
class PlayerRaidedNotification;
}  // namespace protos

namespace Game {

// Others come into the player's park while they play. Home receives them one after the other.
class Visitors : public Engine::Singleton<Visitors> {
public:
    // The server tells of somebody, be it while the player is in a level.
    void Announce(const protos::PlayerAttackedNotification& attack);
    void Announce(const protos::PlayerRaidedNotification& raid);
    // The server has told anew how the player stands, with all that happened until now.
    void Forget() { announced.clear(); }

    // Without a server, bots come by from now on. Those of the time since the last run have been there.
    void ExpectBots();

    // Who comes next; none while nobody is there.
    const Visit* Next();
    // Books what that one does. None if there is nothing to break or to take any more.
    std::optional<Visit> Receive();

private:
    void CatchUpWithBots();

    std::deque<Visit> announced;
    std::optional<BotVisits> bots;
};

}  // namespace Game
