#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <string>

#include "engine/core/Result.h"
#include "platform/metagame/BrannockClient.h"

namespace Vuderaz::Platform {

struct PlatformIdentity;

// Requests that must reach the server, one after the other, however often the connection breaks or the game
// is killed meanwhile. They lie among the player's values, where each comes in the same piece as what the
// game has booked for it.
class RequestQueue {
public:
    struct Entry {
        std::uint32_t id = 0;
        std::string route, message;
        int accidents = 0;
        // Who waits for the answer, in this run of the game.
        std::shared_ptr<google::protobuf::Message> answer;
        Brannock::BrannockClient::OnEnd onEnd;
    };

    explicit RequestQueue(const PlatformIdentity& player);

    void Add(std::string route, std::string message, std::shared_ptr<google::protobuf::Message> answer,
             Brannock::BrannockClient::OnEnd onEnd);
    bool Holds(const std::string& route);
    // None when all have got there.
    const Entry* First();
    Entry TakeFirst();
    // How often the server has failed at the first one.
    int CountAccident() { return ++entries.front().accidents; }

private:
    // The device may have got another player meanwhile.
    void ForgetOthers();
    void Save() const;

    const PlatformIdentity& player;
    std::string accountId;
    std::deque<Entry> entries;
};

}  // namespace Vuderaz::Platform
