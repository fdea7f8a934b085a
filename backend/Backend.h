#pragma once

#include <boost/asio/io_context.hpp>
#include <boost/asio/posix/stream_descriptor.hpp>
#include <filesystem>

#include "backend/Authority.h"
#include "backend/HttpServer.h"
#include "backend/TimeServer.h"
#include "backend/game/GameLines.h"

namespace Backend {

// All servers that the game talks to, in one program on the player's own machine. Each answers in its own
// name. What they remember lies in one folder, as does the authority that vouches for them.
class Backend {
public:
    // Games may have been told already where to find it: an address as below.
    explicit Backend(const Settings& settings, const std::string& address = "{}");

    // Where the game finds them, and whom it has to believe:
    // {"web": "127.0.0.1:8443", "time": "127.0.0.1:12300", "game": "127.0.0.1:3250",
    //  "authority": "/.../authority.pem", "proof": "5f2a...", "reportsKey": "91c0..."}
    Engine::Json Address() const;

    // Until a signal ends the program, or the game does that holds the other end of the standard input. What
    // a developer's game writes there is an order.
    void Run(bool endsWithInput);

private:
    struct Ports;
    Backend(const Settings& settings, const Ports& ports);
    boost::asio::awaitable<void> ListenToGame();

    std::string proof, reportsKey;
    bool isForDevelopers;
    boost::asio::io_context io;
    Database database;
    Reception reception;
    Rules::Rulebook rules;
    GameServer game;
    Authority authority;
    DatabaseThread databaseThread;
    // Games that play, and all who come and go.
    const std::shared_ptr<Places> players, visitors;
    HttpServer web;
    TimeServer time;
    GameLines gameLines;
    boost::asio::posix::stream_descriptor input{io};
};

}  // namespace Backend
