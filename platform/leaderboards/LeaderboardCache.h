#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/DateTime.h"
#include "platform/core/FilePersistency.h"
#include "platform/core/logging/PlatformLogger.h"

namespace Vuderaz::Platform {

class PlatformMetrics;

namespace Leaderboards {

// Somebody on a leaderboard.
struct Entity {
    std::string id;
    std::int64_t score = 0;
    int rank = 0;
    // What the game keeps beside a score; `Engine::ReadAs<T>` makes a record of it.
    Engine::Json metadata;

    static auto Fields() {
        return Engine::Members<&Entity::id, &Entity::score, &Entity::rank, &Entity::metadata>();
    }
};
using Entities = std::vector<Entity>;

// What somebody wanted to know of a leaderboard. Whoever asks for the same entities in another order asks the
// same.
struct Question {
    std::string kind, leaderboardId;
    std::vector<std::string> details{}, entityIds{};
};

// Remembers the last answer to each question, also when the game is started again within half a day.
class LeaderboardCache {
public:
    LeaderboardCache(FilePersistency file, PlatformMetrics& metrics, PlatformLogger logger);

    std::optional<Entities> Find(const Question& question) const;
    void Remember(const Question& question, const Entities& entities);
    void Clear();

private:
    struct Entry {
        Engine::DateTime writeTime;
        Entities entities;
        // Different questions may share a key.
        std::vector<std::string> question;

        static auto Fields() {
            return Engine::Members<Engine::As("WriteTime", &Entry::writeTime),
                                   Engine::As("Entities", &Entry::entities),
                                   Engine::As("Question", &Entry::question)>();
        }
    };

    void Save() const;

    FilePersistency file;
    PlatformLogger logger;
    Engine::OrderedMap<std::string, Entry> entries;
};

}  // namespace Leaderboards
}  // namespace Vuderaz::Platform
