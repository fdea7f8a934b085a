#pragma once

#include <optional>
#include <string>

#include "engine/core/DateTime.h"
#include "engine/core/Event.h"

namespace Vuderaz::Services {

// How asking for the time has ended.
struct ClockSyncData {
    bool success = false;
    std::string message{};
};

// A clock elsewhere, where the player can't turn its hands.
class ServerClock {
public:
    virtual ~ServerClock() = default;

    // Asks what time it is, and forgets earlier answers.
    virtual void Sync() = 0;
    // UTC as the answer had it; none until there is one. Look every frame, as it gets older.
    virtual std::optional<Engine::DateTime> GetServerTime() = 0;

    Engine::Event<const ClockSyncData&> OnFinishSync;

protected:
    // Also into the journal.
    void Fail(const std::string& message);
};

}  // namespace Vuderaz::Services
