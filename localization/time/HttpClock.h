#pragma once

#include <string>

#include "engine/core/Handle.h"
#include "localization/time/ServerClock.h"

namespace Vuderaz::Services {

// Asks a web address that answers with the seconds since 1970.
class HttpClock : public ServerClock, public Engine::Handled {
public:
    explicit HttpClock(std::string url) : url(std::move(url)) {}

    void Sync() override;
    std::optional<Engine::DateTime> GetServerTime() override { return time; }

private:
    std::string url;
    std::optional<Engine::DateTime> time;
};

}  // namespace Vuderaz::Services
