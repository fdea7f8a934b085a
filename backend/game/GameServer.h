#pragma once

#include <vector>

#include "backend/game/Faults.h"
#include "backend/game/Feature.h"
#include "backend/game/Herald.h"
#include "backend/game/QueuedAnswers.h"

namespace Backend {

// "metagame.match3.start" and its message. One that is queued comes again, under the same number, when no
// answer has arrived: it is carried out once.
struct GameRequest {
    std::uint32_t id = 0;
    std::string route, body;
    bool isQueued = false;
    // Nobody waits for the answer.
    bool isNotice = false;
};

// Knows how far each player is, and answers their games as long as they run. How requests arrive is for
// others to say: this is called from one thread, with one after the other.
class GameServer {
public:
    GameServer(Database& database, const Rules::Rulebook& rules, const Settings& settings = {});

    // The answer goes out over the guest's line, before anything else that follows from it.
    void Take(GameGuest& guest, const GameRequest& request);
    void Leave(GameGuest& guest);
    // Is called now and then, so that something happens also where nobody asks.
    void LetTimePass();

    // Sends away the game that plays with this account, as it is played on another device now.
    void Kick(const Player& player, const std::string& newDevice);

    GameWorld& World() { return world; }

    // --- For developers

    Faults faults;
    // Games that connect from now on are spoken to in JSON.
    bool speaksJson = false;
    // They are taken for this version of the game, whichever they are.
    std::optional<std::string> versionOfAll;
    // "match3.start"
    bool Knows(std::string_view route) const;
    // As if everybody had begun to play elsewhere.
    void KickAll();
    // They notice soon, and come back.
    void HangUpOnAll();
    void SendBots(bool (Visits::*visit)(GamePlayer& player, Engine::DateTime at));
    void PushToAll(const std::string& hook);

private:
    using Answer = Engine::Result<std::string>;

    Answer Reply(GameGuest& guest, std::string_view route, const GameRequest& request);
    Answer SignIn(GameGuest& guest, const std::string& body);
    // All that it does holds, or nothing.
    Answer LetAct(GameGuest& guest, const GameRoute& route, const GameRequest& request);
    void TellNews();
    const GameRoute* Find(std::string_view route) const;
    // Whether this device had to go a moment ago. If it came back at once, the two would take turns for ever.
    bool WasJustKicked(const Player& player, const std::string& device);
    void Forget(GameGuest& guest);

    Database& database;
    GameWorld world;
    QueuedAnswers queuedAnswers{database};
    Herald herald{world, database};
    std::vector<Feature> features;
    std::vector<GameGuest*> guests;  // who have proved who they are

    struct Kicked {
        Player player;
        std::string device;
        std::chrono::nanoseconds at;
    };
    std::vector<Kicked> kicked;
};

}  // namespace Backend
