#include <algorithm>
#include <charconv>

#include "backend/Service.h"
#include "engine/core/Clock.h"

namespace Backend {
namespace {

using Engine::Json;

constexpr int mostAtOnce = 100;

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
    return size > mostAtOnce ? 0 : size;
}

// Whoever reached a score first stands before those who did later.
std::vector<Row> Places(const Call& call, std::int64_t first, std::int64_t count) {
    return call.database.Run(
        "SELECT account, score, metadata FROM scores WHERE tenant = ? AND board = ? "
        "ORDER BY score DESC, time, account LIMIT ? OFFSET ?",
        {call.player.tenant, call.path[1], count, first - 1});
}

Json EntityOf(const Row& row, std::int64_t rank) {
    return {{"id", row[0]},
            {"score", row.Number(1)},
            {"rank", rank},
            {"metadata", row[2].empty() ? Json() : Engine::ParseJson(row[2])}};
}

Answer Listed(const std::vector<Row>& rows, std::int64_t first) {
    Json members = Json::array();
    for (const Row& row : rows) members.push_back(EntityOf(row, first++));
    return Json{{"success", true}, {"members", members}};
}

// With the rank in its last column. None for somebody without a score.
std::vector<Row> PlaceOf(const Call& call, const std::string& account) {
    return call.database.Run(
        "SELECT account, score, metadata, "
        "(SELECT count(*) FROM scores WHERE tenant = own.tenant AND board = own.board AND score > own.score) "
        "+ (SELECT count(*) FROM scores WHERE tenant = own.tenant AND board = own.board AND score = "
        "own.score AND (time, account) <= (own.time, own.account)) "
        "FROM scores AS own WHERE tenant = ? AND board = ? AND account = ?",
        {call.player.tenant, call.path[1], account});
}

Answer Top(const Call& call) {
    const int size = PageSizeOf(call);
    return size < 1 ? Refusal("A page has from 1 to 100 places") : Listed(Places(call, 1, size), 1);
}

Answer Around(const Call& call) {
    const int size = PageSizeOf(call);
    if (size < 1) return Refusal("A page has from 1 to 100 places");
    const std::vector<Row> place = PlaceOf(call, call.path[3]);
    if (place.empty()) return Listed({}, 1);
    const std::int64_t first = std::max<std::int64_t>(place[0].Number(3) - size / 2, 1);
    return Listed(Places(call, first, size), first);
}

Answer Members(const Call& call) {
    Json members = Json::array();
    std::string ids = call.Query("ids");
    for (int asked = 0; !ids.empty(); ++asked) {
        if (asked == mostAtOnce) return Refusal("These are too many players at once");
        const std::string id = ids.substr(0, ids.find(','));
        ids.erase(0, id.size() + 1);
        for (const Row& place : PlaceOf(call, id)) members.push_back(EntityOf(place, place.Number(3)));
    }
    return Json{{"success", true}, {"members", members}};
}

Answer Score(const Call& call, const ScoreRequest& wanted) {
    call.database.Run("INSERT OR REPLACE INTO scores VALUES (?, ?, ?, ?, ?, ?)",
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
