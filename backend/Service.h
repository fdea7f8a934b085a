#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "backend/Database.h"
#include "backend/Players.h"
#include "backend/Request.h"
#include "engine/data/ReadData.h"

namespace Backend {

// What whoever runs the servers decides.
struct Settings {
    // For files that they put there.
    std::filesystem::path folder;
    // What ships with the game: prices and parks are in there.
    std::filesystem::path content;
    // Whoever is connected may do what no player may.
    bool isForDevelopers = false;
    // Whoever asks is the player whose machine this is, so that one whom nobody here knows any more is taken
    // at their word. Never for servers that strangers reach.
    bool isForOnePlayer = false;
};

// A request that was let in, and what it takes to answer it. The player is the one who asks, whatever the
// request says elsewhere; nobody where everybody may ask.
//
// All that an operation writes into the database holds only if it refuses nothing: a refusal (404, for
// instance) takes everything back.
struct Call : Request {
    Player player;
    Database& database;
    const Settings& settings;
};

enum class Asks { Player, Anybody };

// Something that a service can be asked. Its function may also take a record, which the body is read as:
//
//     {"GET /documents/*", Fetch}            Answer Fetch(const Call& call)
//     {"POST /documents/*", Publish}         Answer Publish(const Call& call, const Document& wanted)
//
// A star stands for any one part of the path, and `call.path` has it.
class Operation {
public:
    Operation(std::string_view pattern, Answer (*function)(const Call&), Asks who = Asks::Player)
        : Operation(pattern, std::function(function), who) {}
    template <class Body>
    Operation(std::string_view pattern, Answer (*function)(const Call&, const Body&), Asks who = Asks::Player)
        : Operation(
              pattern,
              [function](const Call& call) {
                  return function(call, Engine::ReadAs<Body>(Engine::ParseJson(call.body)));
              },
              who) {}

    // "GET /documents/*"
    const std::string& Pattern() const { return pattern; }
    bool Fits(const Request& request) const;
    bool IsForAnybody() const { return who == Asks::Anybody; }
    // Whatever goes wrong in there is an answer as well.
    Answer Take(const Call& call) const;

private:
    Operation(std::string_view pattern, std::function<Answer(const Call&)> function, Asks who);

    std::string pattern;
    Request example;
    std::function<Answer(const Call&)> function;
    Asks who;
};

// One of the servers that the game knows by name. It is a table of its operations, in a file of its own:
//
//     Service Friends() {
//         return {.names = {"friends"},
//                 .tables = {"friends (tenant TEXT, account TEXT, friend TEXT, ...)"},
//                 .operations = {{"GET /api/v1/relationships", List},
//                                {"POST /api/v1/invites/create", Invite}}};
//     }
struct Service {
    // "friends" is asked as friends.loopride.example.
    std::vector<std::string> names;
    // What it remembers: "friends (tenant TEXT, account TEXT, friend TEXT, ...)".
    std::vector<std::string> tables;
    std::vector<Operation> operations;
};

// A new service takes a line there.
std::vector<Service> AllServices();

}  // namespace Backend
