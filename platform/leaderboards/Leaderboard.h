#pragma once

#include <optional>
#include <string>
#include <vector>

#include "platform/core/networking/ServiceClient.h"
#include "platform/leaderboards/LeaderboardCache.h"

namespace Vuderaz::Platform::Leaderboards {

class LeaderboardException : public ServiceError {
public:
    using ServiceError::ServiceError;
};

// One list of players by their scores. Everything can be fetched from the service, or read as it was when it
// was last fetched.
class Leaderboard {
public:
    // Pages have from 1 to 100 places.
    Engine::Task<Result<Entity>> FetchEntity(const std::string& entityId) const;
    Engine::Task<Result<Entities>> FetchEntities(const std::vector<std::string>& entityIds) const;
    Engine::Task<Result<Entities>> FetchEntitiesAroundEntity(const std::string& entityId, int pageSize) const;
    Engine::Task<Result<Entities>> FetchTopEntities(int pageSize) const;

    std::optional<Entity> TryGetCachedEntity(const std::string& entityId) const;
    std::optional<Entities> TryGetCachedEntities(const std::vector<std::string>& entityIds) const;
    std::optional<Entities> TryGetCachedEntitiesAroundEntity(const std::string& entityId, int pageSize) const;
    std::optional<Entities> TryGetCachedTopEntities(int pageSize) const;

private:
    friend class LeaderboardsService;
    Leaderboard(std::string id, const ServiceClient& service, LeaderboardCache& cache)
        : id(std::move(id)),
          service(&service),
          cache(&cache) {}

    Engine::Task<Result<Entities>> Fetch(Question question, ServiceRequest request) const;
    Engine::Task<Result<Entities>> FetchPage(int pageSize, Question question, ServiceRequest request) const;

    std::string id;
    const ServiceClient* service;
    LeaderboardCache* cache;
};

// Knows who is how good at the game. Scores come there from the game's own servers; players only read.
class LeaderboardsService {
public:
    LeaderboardsService(ServiceClient service, LeaderboardCache cache)
        : service(std::move(service)),
          cache(std::move(cache)) {}

    Leaderboard Fetch(std::string leaderboardId) { return {std::move(leaderboardId), service, cache}; }
    // Forgets all that was fetched.
    void Clear() { cache.Clear(); }

private:
    ServiceClient service;
    LeaderboardCache cache;
};

}  // namespace Vuderaz::Platform::Leaderboards
