#pragma once

#include <google/protobuf/empty.pb.h>

#include <concepts>
#include <functional>
#include <string>
#include <vector>

#include "backend/game/GameGuest.h"
#include "backend/game/GameWorld.h"
#include "protocol/Messages.h"
#include "protocol/ServerRoute.h"
#include "protocol/startup.pb.h"

namespace Backend {

using google::protobuf::Empty;

struct Feature;

// What players do that other parts of the game may count, whoever it is that answers them.
enum class Deed {
    GameBegins,  // it is about to hear how the player stands
    GameBegun,   // it has heard all that it was told at its start
    LevelWon,
    LevelLost,
    // On the board of a won level.
    RocketFired,
    BombFired,
    ColorBombFired,
    WingedBombFired,
    ShieldEarned,  // by a full bin, also when there is only room for its coins
    Raided,
    RivalHit,
    StageBuilt,
    SectionCompleted,
    LeaguePointsFound,  // in a section's chest
    TicketsFetched,
    FriendInvited,
    AccountDeleted,  // with all that is remembered of the player, as soon as all have heard of it
};

// A request of a player's game. Whatever an operation changes in the player holds when its answer leaves, as
// does all that it writes elsewhere; a refusal takes everything back. A game has no use for refusals, and
// starts anew when it meets one. So refuse only what none would ask that is in its right mind.
struct Turn {
    GamePlayer& player;
    GameGuest& guest;
    GameWorld& world;
    const std::vector<Feature>& features;

    // Tells all features.
    void Note(Deed deed, int count = 1);
    // Not for what the player did without a server, or quicker than anybody plays.
    bool isCounted = true;

    // What the player has claimed. Only who answers a `ClaimRoute` gives anything.
    void Give(const protos::PlayerAward& prize);
    bool hasGiven = false;

    // What a feature remembers of the player, to look at and to change: turn.Own<Streak>().wins
    template <class Record>
    Record& Own() {
        return own.Get<Record>(world.memory, {player.tenant, player.id});
    }
    OwnRecords own = {};

    // Tells the game something besides, once it has its answer.
    template <class Message>
    void Push(const Rivoze::Server::Routes::Hook<Message>& hook,
              const std::type_identity_t<Message>& message) {
        guest.waitingPushes.emplace_back(hook.GetMetagameRoute(), Protocol::Encode(message, guest.format));
    }

    const Rules::Rulebook& rules = world.rules;
    Engine::DateTime now = Engine::Clock::Current().UtcNow();
};

// A route and the operation that answers it, with the messages that the route names:
//
//     {Match3Routes::Start, Start}       void Start(Turn& turn, const protos::Match3StartRequest& request)
//     {NewsRoutes::Ack, Acknowledge}     protos::NewsFeed Acknowledge(Turn& turn)
//
// An operation that may refuse gives an Engine::Result.
class GameRoute {
public:
    template <class Request, class Response, class Operation>
    GameRoute(const Rivoze::Server::Routes::Route<Request, Response>& route, Operation operation)
        : GameRoute(route, operation, false) {}
    template <class Request, class Response, class Operation>
    GameRoute(const Rivoze::Server::Routes::ClaimRoute<Request, Response>& route, Operation operation)
        : GameRoute(route, operation, true) {}

    // "match3.start"
    const std::string& Name() const { return name; }
    Engine::Result<std::string> Take(Turn& turn, const std::string& body) const { return take(turn, body); }

private:
    template <class Request, class Response, class Operation>
    GameRoute(const Rivoze::Server::Routes::Route<Request, Response>& route, Operation operation,
              bool isClaim)
        : name(route.GetMetagameRoute()),
          take([operation, route, isClaim](Turn& turn,
                                           const std::string& body) -> Engine::Result<std::string> {
              Request request;
              if (const auto decoded = Protocol::Decode(body, request, turn.guest.format); !decoded)
                  return decoded.error();
              const auto answer = [&] {
                  if constexpr (std::invocable<Operation, Turn&>) {
                      return operation(turn);
                  } else {
                      return operation(turn, request);
                  }
              };
              using Answer = std::invoke_result_t<decltype(answer)>;
              if constexpr (std::same_as<Answer, void>) {
                  answer();
                  return Say(Response(), turn, route, isClaim);
              } else if constexpr (std::same_as<Answer, Engine::Result<Response>>) {
                  const Answer result = answer();
                  if (!result) return result.error();
                  return Say(*result, turn, route, isClaim);
              } else {
                  const Response response = answer();
                  return Say(response, turn, route, isClaim);
              }
          }) {}

    // Throws where the game would hand out something else than what was given here.
    static std::string Say(const google::protobuf::Message& answer, const Turn& turn,
                           const Rivoze::Server::Routes::ServerRoute& route, bool isClaim);

    std::string name;
    std::function<Engine::Result<std::string>(Turn&, const std::string&)> take;
};

// A part of the game, in a file of its own that ends with its table:
//
//     Feature FreeTickets() {
//         return {.routes = {{IncentiveRoutes::CollectHourlyBonus, Collect}},
//                 .tellAtStart = TellAtStart};
//     }
struct Feature {
    std::vector<GameRoute> routes;
    // Its part of what the game hears when it starts.
    void (*tellAtStart)(Turn& turn, protos::StartupResponse& response) = nullptr;
    // The player has done something, so many times.
    void (*hear)(Turn& turn, Deed deed, int count) = nullptr;
    // Its part of what the game hears when a level has ended, which comes after all that the level was heard
    // to do.
    void (*tellAfterLevel)(Turn& turn, protos::Match3FinishResponse& response) = nullptr;
    // The level that the player plays in place of their next one; 0 for none.
    int (*chooseLevel)(Turn& turn) = nullptr;
    // By how much it raises free tickets.
    void (*raiseTickets)(Turn& turn, Rules::TicketBonuses& bonuses) = nullptr;
    // Change players as no game may. Only servers that were started for developers know them.
    std::vector<GameRoute> forDevelopers = {};
    // Records of its own: {Memory::Of<Streak>}
    std::vector<void (*)(Memory&)> remembers = {};
};

// A new feature takes its name there.
std::vector<Feature> AllFeatures(bool isForDevelopers);

protos::StartupResponse DescribeAtStart(Turn& turn);
void DescribeAfterLevel(Turn& turn, protos::Match3FinishResponse& response);
Rules::TicketBonuses TicketBonusesOf(Turn& turn);
// That the player plays in place of their next one; 0 for none.
int ChosenLevel(Turn& turn);

}  // namespace Backend
