#include <algorithm>
#include <charconv>
#include <limits>
#include <tuple>

#include "backend/Bounds.h"
#include "backend/Service.h"
#include "engine/core/Clock.h"

namespace Backend {
namespace {

using Engine::Json;

constexpr int largestPage = 100;

struct ScoreRequest {
    std::int64_t score = 0;
    Json metadata;

    static auto Fields() { return Engine::Members<&ScoreRequest::score, &ScoreRequest::metadata>(); }
};

Answer Refusal(const std::string& reason) {
    return {400, Answer(Json{{"success", false}, {"reason", reason}}).body};
}

// 0 for what isn't one.
int PageSizeOf(const Call& call) {
    const std::string text = call.Query("pageSize");
    int size = 0;
    std::from_chars(text.data(), text.data() + text.size(), size);
    return size > largestPage ? 0 : size;
}

// Whoever reached a score first stands before those who did later.
struct Place {
    std::string account, metadata;
    std::int64_t score = 0, time = 0, rank = 0;

    bool IsBefore(const Place& other) const {
        return score != other.score ? score > other.score
                                    : std::tie(time, account) < std::tie(other.time, other.account);
    }
};

// How many stand below the first of these, down to the second and with it.
std::int64_t CountDown(const Call& call, const Place& from, const Place& to) {
    const auto count = [&](const std::string& which, const auto&... values) {
        return call.database
            .Run("SELECT count(*) FROM scores WHERE tenant = ? AND board = ? AND " + which,
                 {call.player.tenant, call.path[1], values...})[0]
            .Number(0);
    };
    if (from.score == to.score) {
        return count("score = ? AND (time, account) > (?, ?) AND (time, account) <= (?, ?)", to.score,
                     from.time, from.account, to.time, to.account);
    }
    return count("score = ? AND (time, account) > (?, ?)", from.score, from.time, from.account) +
           count("score < ? AND score > ?", from.score, to.score) +
           count("score = ? AND (time, account) <= (?, ?)", to.score, to.time, to.account);
}

// From above to below, without those who have no score. However many are asked about, all others are counted
// once at most.
std::vector<Place> PlacesOf(const Call& call, const std::vector<std::string>& accounts) {
    std::vector<Place> places;
    for (const std::string& account : accounts) {
        for (const Row& row : call.database.Run("SELECT account, metadata, score, time FROM scores WHERE "
                                                "tenant = ? AND board = ? AND account = ?",
                                                {call.player.tenant, call.path[1], account}))
            places.push_back({row[0], row[1], row.Number(2), row.Number(3)});
    }
    std::ranges::sort(places, &Place::IsBefore);
    Place last{.score = std::numeric_limits<std::int64_t>::max()};
    for (Place& place : places) {
        place.rank = last.rank + CountDown(call, last, place);
        last = place;
    }
    return places;
}

Answer Listed(const std::vector<Place>& places) {
    Json members = Json::array();
    for (const Place& place : places) {
        members.push_back(
            {{"id", place.account},
             {"score", place.score},
             {"rank", place.rank},
             {"metadata", place.metadata.empty() ? Json() : Engine::ParseJson(place.metadata)}});
    }
    return Json{{"success", true}, {"members", members}};
}

Answer ListFrom(const Call& call, std::int64_t first, int count) {
    std::vector<std::string> accounts;
    for (const Row& row : call.database.Run("SELECT account FROM scores WHERE tenant = ? AND board = ? "
                                            "ORDER BY score DESC, time, account LIMIT ? OFFSET ?",
                                            {call.player.tenant, call.path[1], count, first - 1}))
        accounts.push_back(row[0]);
    return Listed(PlacesOf(call, accounts));
}

Answer Top(const Call& call) {
    const int size = PageSizeOf(call);
    return size < 1 ? Refusal("A page has from 1 to 100 places") : ListFrom(call, 1, size);
}

Answer Around(const Call& call) {
    const int size = PageSizeOf(call);
    if (size < 1) return Refusal("A page has from 1 to 100 places");
    const std::vector<Place> own = PlacesOf(call, {call.path[3]});
    if (own.empty()) return Listed({});
    return ListFrom(call, std::max<std::int64_t>(own[0].rank - size / 2, 1), size);
}

Answer Members(const Call& call) {
    const std::vector<std::string> ids = call.Names("ids");
    return ids.size() > Bounds::mostPlayers ? Refusal("These are too many players at once")
                                            : Listed(PlacesOf(call, ids));
}

Answer Score(const Call& call, const ScoreRequest& wanted) {
    // Who tells the same score again has reached it no later.
    call.database.Run(
        "INSERT INTO scores VALUES (?, ?, ?, ?, ?, ?) ON CONFLICT DO UPDATE SET metadata = "
        "excluded.metadata, time = iif(score = excluded.score, time, excluded.time), score = "
        "excluded.score",
        {call.player.tenant, call.path[1], call.player.id, wanted.score,
         wanted.metadata.is_null() ? "" : wanted.metadata.dump(),
         Engine::Clock::Current().UtcNow().UnixMilliseconds()});
    if (call.IsTooMuchIn("scores", "account")) return Refusal("These are too many leaderboards");
    return Json{{"success", true}};
}

}  // namespace

// Keeps scores, and knows who is before whom. Players set only their own.
Service Leaderboards() {
    return {.names = {"leaderboards"},
            .tables = {"scores (tenant TEXT, board TEXT, account TEXT, score INTEGER, metadata TEXT, "
                       "time INTEGER, PRIMARY KEY (tenant, board, account)) WITHOUT ROWID"},
            .indexes = {"scores_of_player ON scores (tenant, account)",
                        "scores_by_place ON scores (tenant, board, score DESC, time, account)"},
            .operations = {{"GET /l/*/top/1", Top},
                           {"GET /l/*/members", Members},
                           {"GET /l/*/members/*/around", Around},
                           {"PUT /l/*/score", Score}}};
}

}  // namespace Backend
