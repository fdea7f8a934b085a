#pragma once

#include <optional>

#include "engine/core/DateTime.h"

namespace Vuderaz::Services {

// A clock elsewhere, where the player can't turn its hands.
class ServerClock {
public:
    virtual ~ServerClock() = default;

    // Asks what time it is, and forgets earlier answers.
    virtual void Sync() = 0;
    // UTC as the answer had it; none until there is one. Look every frame, as it gets older.
    virtual std::optional<Engine::DateTime> GetServerTime() = 0;
};

}  // namespace Vuderaz::Services
