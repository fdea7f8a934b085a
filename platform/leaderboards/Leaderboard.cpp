/*
 * Fetches scores and ranks from the leaderboards host and remembers each good answer, so that it
 * can be read again without a request. Every kind of fetch builds a Question, which names the
 * answer in the cache, and a ServiceRequest; both end in Fetch, which stores the answer once it
 * has come. The TryGetCached methods build the same Question and only look into the cache. Both
 * sides must therefore use the same helper, One, Several, Around or Top, or nothing would be
 * found.
 */
#include "platform/leaderboards/Leaderboard.h"

#include "engine/data/TolerantList.h"
#include "platform/accounts/PlatformAccountManager.h"
#include "platform/core/VuderazPlatformBuilder.h"
#include "platform/core/networking/PlatformServiceHosts.h"
#include "platform/core/telemetry/PlatformTelemetry.h"

namespace Vuderaz::Platform {
namespace Leaderboards {
namespace {

using Engine::Task;
using Ids = std::vector<std::string>;

// One shape for both outcomes: Fetch reads the members of a good answer, Judge the reason of a bad
// one.
struct EntitiesAnswer {
    Engine::TolerantList<Entity> members;
    std::string reason;
    static auto Fields() { return Engine::Members<&EntitiesAnswer::members, &EntitiesAnswer::reason>(); }
};

// Used for status 404 and also for a 200 with no members, so callers meet the same error either
// way.
constexpr const char* nobodyFound = "success on communication, but no entity was found";

// Gives null for success. Only 200 counts as that; another status such as 204 ends in the default
// branch as an error.
Exception Judge(const PlatformAnswer& answer) {
    const int status = answer.statusCode;
    const auto error = [&](const std::string& message) {
        return Engine::MakeError<LeaderboardException>(status, message);
    };
    switch (status) {
        case 200: return nullptr;
        case 400: return error("bad request");
        case 401: return error("unauthorized access");
        case 404: return error(nobodyFound);
        case 500: return error("internal server error");
        default: {
            // The body may not be readable here, and then the reason stays empty. A 503 with the
            // reason "busy" and no error of its own gives "unknown error", "busy" and an empty
            // text, parted by line breaks.
            const Result<EntitiesAnswer> told = FromJson<EntitiesAnswer>(answer.rawData);
            return error("unknown error\n" + (told ? told->reason : "") + '\n' +
                         (answer.error ? answer.error->message : ""));
        }
    }
}

std::string Joined(const Ids& ids) {
    std::string text;
    // Compares addresses and not texts, so a repeated first id still gets its comma: "a" and "a"
    // give "a,a". For an empty list the loop doesn't run and front isn't touched.
    for (const std::string& id : ids) text += (&id == &ids.front() ? "" : ",") + id;
    return text;
}

// By these names the answers are remembered.
Question One(const std::string& board, const std::string& id) {
    return {"MemberScoreAndRank", board, {}, {id}};
}
Question Several(const std::string& board, const Ids& ids) {
    return {"MultipleMembersScoreAndRank", board, {}, ids};
}
Question Around(const std::string& board, const std::string& id, int pageSize) {
    // The id stands among the details and not in entityIds, because Fetch replaces entityIds with
    // the players in the answer. Here those include the neighbours, and the page would be stored
    // under a question that nobody asks.
    return {"MembersAroundMember", board, {id, std::to_string(pageSize)}};
}
Question Top(const std::string& board, int pageSize) {
    return {"TopNMembers", board, {std::to_string(pageSize)}};
}

}  // namespace

Task<Result<Entity>> Leaderboard::FetchEntity(const std::string& entityId) const {
    // front has an entity to give, because Fetch turns an answer without members into an error.
    return Mapped(
        Fetch(One(id, entityId), {.route = "GET /l/*/members", .ids = {id}, .query = {{"ids", entityId}}}),
        [](const Entities& entities) { return entities.front(); });
}

Task<Result<Entities>> Leaderboard::FetchEntities(const Ids& entityIds) const {
    return Fetch(Several(id, entityIds),
                 {.route = "GET /l/*/members", .ids = {id}, .query = {{"ids", Joined(entityIds)}}});
}

Task<Result<Entities>> Leaderboard::FetchEntitiesAroundEntity(const std::string& entityId,
                                                              int pageSize) const {
    return FetchPage(pageSize, Around(id, entityId, pageSize), {"GET /l/*/members/*/around", {id, entityId}});
}

Task<Result<Entities>> Leaderboard::FetchTopEntities(int pageSize) const {
    return FetchPage(pageSize, Top(id, pageSize), {"GET /l/*/top/1", {id}});
}

// Finds only what FetchEntity stored. The same player fetched through FetchEntities or on a page
// lies under another kind of question.
std::optional<Entity> Leaderboard::TryGetCachedEntity(const std::string& entityId) const {
    const std::optional<Entities> found = cache->Find(One(id, entityId));
    return found ? std::optional(found->front()) : std::nullopt;
}

std::optional<Entities> Leaderboard::TryGetCachedEntities(const Ids& entityIds) const {
    return cache->Find(Several(id, entityIds));
}

std::optional<Entities> Leaderboard::TryGetCachedEntitiesAroundEntity(const std::string& entityId,
                                                                      int pageSize) const {
    return cache->Find(Around(id, entityId, pageSize));
}

std::optional<Entities> Leaderboard::TryGetCachedTopEntities(int pageSize) const {
    return cache->Find(Top(id, pageSize));
}

Task<Result<Entities>> Leaderboard::FetchPage(int pageSize, Question question, ServiceRequest request) const {
    // 1 and 100 are still allowed, 0 and 101 aren't. The error comes through a task like that of a
    // failed request, so callers handle one kind of result; nothing is sent or stored.
    if (pageSize < 1 || pageSize > 100) {
        return [](Exception error) -> Task<Result<Entities>> {
            co_return error;
        }(Engine::MakeError<std::out_of_range>("page size must be between 1 and 100"));
    }
    request.query.Set("pageSize", std::to_string(pageSize));
    return Fetch(std::move(question), std::move(request));
}

// The continuation copies the cache pointer and takes the question, but not this: a Leaderboard is
// a small handle given out by value and may be gone when the answer comes. It is mutable because
// it changes its question.
Task<Result<Entities>> Leaderboard::Fetch(Question question, ServiceRequest request) const {
    // No answer comes once the platform, and the cache with it, has ended.
    return Mapped(
        service->Ask<EntitiesAnswer>(std::move(request)),
        [cache = cache, question = std::move(question)](EntitiesAnswer answer) mutable -> Result<Entities> {
            if (answer.members.empty()) return Engine::MakeError<LeaderboardException>(404, nobodyFound);
            // Somebody may be missing, and have a score the next time.
            if (!question.entityIds.empty()) {
                // The answer is stored under the ids that came back. Asked for a, b and c and
                // answered with a and c, it is found later by a and c in either order, but not by
                // all three, so b isn't taken for known.
                question.entityIds.clear();
                for (const Entity& entity : answer.members) question.entityIds.push_back(entity.id);
            }
            // Must come before the move below, which would leave the cache an empty list.
            cache->Remember(question, answer.members);
            return Entities(std::move(answer.members));
        });
}

}  // namespace Leaderboards

// The cache is built here with the platform's file, metrics and logger, so the old answers are
// read while the service is being added. Judge is passed in place of a general check, so that a
// bad status becomes a LeaderboardException.
VuderazPlatformBuilder& VuderazPlatformBuilder::WithLeaderboards() {
    return With(ServicePlace::Leaderboards, [](VuderazPlatform& platform) {
        const auto& accounts = platform.Get<Account::PlatformAccountManager>();
        platform.Add<Leaderboards::LeaderboardsService>(
            ServiceClient(platform.Get<IPlatformNetworking>(), PlatformServiceHosts::LeaderboardsHost,
                          Leaderboards::Judge, [&accounts] { return accounts.SignedIn(); }),
            Leaderboards::LeaderboardCache(platform.File("platform_leaderboard_cache.json"),
                                           platform.Get<PlatformTelemetry>().Metrics(),
                                           platform.Get<PlatformLogger>()));
        platform.Report(PlatformService::Leaderboards);
    });
}

}  // namespace Vuderaz::Platform
