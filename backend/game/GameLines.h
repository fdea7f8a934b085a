#pragma once

#include "backend/DatabaseThread.h"
#include "backend/Listener.h"
#include "backend/game/GameServer.h"

namespace Brannock {
struct Frame;
}

namespace Backend {

// Keeps a line to each game that runs, brings what it asks to the game server, and takes back what that says.
class GameLines {
public:
    GameLines(boost::asio::io_context& io, Credentials credentials, GameServer& server, Database& database,
              DatabaseThread& databaseThread, std::shared_ptr<Places> visitors,
              std::shared_ptr<Places> players, int port = 0);

    int Port() const { return listener.Port(); }

private:
    class Line;

    boost::asio::awaitable<void> Talk(Guest& guest);
    boost::asio::awaitable<void> Listen(Line& line);
    boost::asio::awaitable<bool> Greet(Line& line, const Brannock::Frame& frame);
    boost::asio::awaitable<void> Hear(Line& line, const Brannock::Frame& frame);
    boost::asio::awaitable<void> LetTimePass();

    boost::asio::io_context& io;
    GameServer& server;
    Database& database;
    DatabaseThread& databaseThread;
    const std::shared_ptr<Places> visitors, players;
    Listener listener;
};

}  // namespace Backend
