#pragma once

#include <cstdint>
#include <vector>

#include "platform/audiences/AudienceOptions.h"
#include "platform/core/networking/ServiceClient.h"

namespace Vuderaz::Platform {

class PlatformIdentification;

// A group of players that live offers are made for.
struct Audience {
    std::int64_t id = 0;
    bool isDefault = false;

    static auto Fields() {
        return Engine::Members<&Audience::id, Engine::As("is_default", &Audience::isDefault)>();
    }
};

class AudienceException : public ServiceError {
public:
    using ServiceError::ServiceError;
};

// Knows which audiences the player belongs to, by what the game tells of them.
class Audiences {
public:
    Audiences(const LiveOpsOptions& game, const AudienceOptions& options, IPlatformNetworking& networking,
              const PlatformIdentification& identification);

    // The attributes are numbers, texts or whatever the service was set up for.
    Engine::Task<Result<std::vector<Audience>>> Fetch(
        const Engine::OrderedMap<std::string, Engine::Json>& attributes) const;

private:
    LiveOpsOptions game;
    ServiceClient service;
    const PlatformIdentification& identification;
};

}  // namespace Vuderaz::Platform
