#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "backend/Database.h"
#include "backend/Players.h"

namespace Backend {

// What each of a player's devices was answered last, of all that it had queued. A device sends one of these
// after the other, and asks again until it hears the answer, be it days later: then it hears the same,
// whatever the others have asked meanwhile.
class QueuedAnswers {
public:
    explicit QueuedAnswers(Database& database);

    // By the request's own number, which no other has: a device may have got another one's store.
    std::optional<std::string> Find(const Player& who, std::uint32_t request) const;
    void Keep(const Player& who, const std::string& device, std::uint32_t request, const std::string& answer);

private:
    void TakeOverOlder();

    Database& database;
};

}  // namespace Backend
