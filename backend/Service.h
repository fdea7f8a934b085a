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
    // What ships with the game: prices and parks are in there. Earlier folders win.
    std::vector<std::filesystem::path> content;
    // The pages of offers, with their pictures as the build has made them.
    std::filesystem::path pages = {};
    // Only who may read that folder knows it: this stands for a sign-in elsewhere. Nobody does where it's
    // empty.
    std::string proof = {};
    // Without it nobody's reports of others are taken.
    std::string reportsKey = {};
    // What wheels and balloons bring is drawn with it, so that nobody can reckon it beforehand. No game hears
    // it.
    std::string lotsKey = {};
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

    // Whether a table holds more of the player's rows, known by this column, than anybody needs. Asked when a
    // row was added: a refusal takes it back.
    bool IsTooMuchIn(const std::string& table, const std::string& column) const;
};

enum class Asks {
    Player,
    Anybody,
    // Who proves who they are by a secret that can't be guessed. They may come as often as they like: others
    // from the same place aren't shut out.
    WhoeverKnows
};

// How much a request may say. Unless an operation needs more, it's a few names and short notes, as others
// will have to read them.
enum class Says : std::size_t { Notes = 16 << 10, Pages = 64 << 10, Files = 1 << 20 };

// Something that a service can be asked. Its function may also take a record, which the body is read as:
//
//     {"GET /documents/*", Fetch}                   Answer Fetch(const Call& call)
//     {"POST /documents/*", Publish, Says::Files}   Answer Publish(const Call& call, const Document& wanted)
//
// A star stands for any one part of the path, and `call.path` has it.
class Operation {
public:
    Operation(std::string_view pattern, Answer (*function)(const Call&), Asks who = Asks::Player,
              Says what = Says::Notes)
        : Operation(pattern, std::function(function), who, what) {}
    template <class Body>
    Operation(std::string_view pattern, Answer (*function)(const Call&, const Body&), Asks who = Asks::Player,
              Says what = Says::Notes)
        : Operation(
              pattern,
              [function, what](const Call& call) {
                  return function(call, Engine::ReadAs<Body>(Read(call.body, what)));
              },
              who, what) {}
    Operation(std::string_view pattern, auto function, Says what)
        : Operation(pattern, function, Asks::Player, what) {}

    // "GET /documents/*"
    const std::string& Pattern() const { return pattern; }
    bool Fits(const Request& request) const;
    Asks Who() const { return who; }
    std::size_t LargestBody() const { return static_cast<std::size_t>(what); }
    // Whatever goes wrong in there is an answer as well.
    Answer Take(const Call& call) const;

private:
    Operation(std::string_view pattern, std::function<Answer(const Call&)> function, Asks who, Says what);
    // Throws a DataError where it is more than that.
    static Engine::Json Read(const std::string& body, Says what);

    std::string pattern;
    Request example;
    std::function<Answer(const Call&)> function;
    Asks who;
    Says what;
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
    // "friends_of ON friends (tenant, friend)"
    std::vector<std::string> indexes = {};
    std::vector<Operation> operations;
    // A player goes for good. Rows that name them as "account" or the like go anyhow, after this.
    void (*forget)(const Call& call) = nullptr;
};

// A new service takes a line there.
std::vector<Service> AllServices();

void MakeTables(const std::vector<Service>& services, Database& database);
// Whatever any of the servers knows of a player.
void Forget(const Player& player, Database& database, const Settings& settings);

}  // namespace Backend
