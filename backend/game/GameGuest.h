#pragma once

#include <set>
#include <string>

#include "backend/Players.h"
#include "engine/core/Clock.h"
#include "protocol/Messages.h"
#include "protocol/ServerHook.h"

namespace Backend {

// What the server sends to a game goes out in this order.
class GameLine {
public:
    virtual ~GameLine() = default;

    virtual void Answer(std::uint32_t request, std::string message) = 0;
    // With a protos::Error.
    virtual void Refuse(std::uint32_t request, std::string error) = 0;
    virtual void Push(const std::string& hook, std::string message) = 0;
    // Somebody else plays with this account now.
    virtual void Kick() = 0;
    virtual void Cut() = 0;
    // All that follows waits.
    virtual void Pause(std::chrono::milliseconds duration) = 0;
};

// What is known of a game that plays for somebody, until it leaves.
struct GameSession {
    // Nobody until they have proved it.
    Player player;
    // It has had its start-up answer, and so knows its park.
    bool hasStarted = false;
    // What is told after the next answer: the names of pushes, and their messages.
    std::vector<std::pair<std::string, std::string>> waitingPushes;
    // No level is open, and it has told its totals since.
    bool isInPark = false;

    // Unacknowledged news that the game has acted on, and the one among them that was pushed, if any.
    std::set<std::int64_t> heardNews;
    std::int64_t pushedNews = 0;
    // When bots come by.
    std::chrono::nanoseconds attackedNextAt{}, raidedNextAt{};
};

// A game that is connected.
struct GameGuest : GameSession {
    explicit GameGuest(GameLine& line) : line(line) {}

    GameLine& line;
    std::string device, version;  // of the game
    // In which the two speak.
    Protocol::Format format = Protocol::Format::Binary;
    // Until they have signed in.
    bool isStranger = true;
    // Whoever was sent away isn't heard any more.
    bool isGone = false;
};

}  // namespace Backend
