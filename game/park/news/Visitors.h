#pragma once

#include <optional>
#include <vector>

#include "game/park/news/BotVisits.h"
#include "game/state/PlayerSingleton.h"

namespace protos {
class PlayerAttackedNotification;
class PlayerRaidedNotification;
}  // namespace protos

namespace Game {

// Others come into the player's park while they play. What they do there holds at once, whatever the player
// is doing; home shows them one after the other.
class Visitors : public PlayerSingleton<Visitors> {
public:
    // Whoever the last run of the game had no time to show is told of.
    Visitors();

    // From now on the server tells of them: of those who came while the player was away, and of those who
    // come now, be it during a level.
    static void Listen();
    void Announce(const protos::PlayerAttackedNotification& attack);
    void Announce(const protos::PlayerRaidedNotification& raid);
    // The player reads about these, and needn't see them as well.
    void LeaveOut(const std::vector<NewsFeedAction>& told);
    // Without a server, bots come by from now on. Those of the time since the last run have been there.
    void ExpectBots();

    // Who is to be seen next; none while nobody is there.
    const Visit* Next();
    // The player has seen this one to the end.
    void MarkAsSeen(const Visit& visit);

    void ForgetPlayer() {}

private:
    Engine::Routine KeepNotingPresence();
    // The player has looked elsewhere, while raids went on. Attacks are announced one after the other all the
    // same.
    static Engine::Task<> FetchNews();
    void Announce(Visit visit);
    void CatchUpWithBots();
    void DropFirst();

    Stored<std::vector<Visit>> unseen{"unseenVisits"};
    std::optional<BotVisits> bots;
};

}  // namespace Game
