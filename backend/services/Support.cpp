#include <algorithm>
#include <nlohmann/json.hpp>

#include "backend/Service.h"
#include "engine/core/Clock.h"
#include "engine/core/Crypto.h"
#include "engine/core/Text.h"

namespace Backend {
namespace {

using Engine::Json;

constexpr std::int64_t hour = 3'600, day = 24 * hour;

// The database reads JSON more strictly than we do.
std::string BodyOf(const Call& call) { return Engine::ParseJson(call.body).dump(); }

std::int64_t Now() { return Engine::Clock::Current().UtcNow().UnixSeconds(); }

// --- What players write

struct Letter {
    std::string message, name, email;

    static auto Fields() { return Engine::Members<&Letter::message, &Letter::name, &Letter::email>(); }
};

bool IsTooLong(const Letter& letter) {
    constexpr std::size_t longest = 10'000;
    return std::ranges::any_of(std::array{&letter.message, &letter.name, &letter.email},
                               [](const auto* text) { return Engine::CountCodePoints(*text) > longest; });
}

// Without what changes by itself: the device's battery and its network.
std::string Lasting(const std::string& letter) {
    return "json_remove(" + letter + ", '$.fields.\"12709334803985\"', '$.fields.\"12805517558289\"')";
}

Answer Take(const Call& call, const Letter& letter) {
    constexpr int mostInADay = 10;
    if (letter.message.empty()) return Answer::Error(400, "This letter says nothing");
    if (IsTooLong(letter)) return Answer::Error(400, "This letter is too long");
    const Player& who = call.player;
    const std::string body = BodyOf(call);
    // Who has heard nothing sends it again.
    const std::vector<Row> known =
        call.database.Run("SELECT number FROM letters WHERE tenant = ? AND player = ? AND time > ? AND " +
                              Lasting("letter") + " = " + Lasting("?"),
                          {who.tenant, who.id, Now() - hour, body});
    if (!known.empty()) return Json{{"number", known[0].Number(0)}};
    const std::int64_t today =
        call.database
            .Run("SELECT count(*) FROM letters WHERE tenant = ? AND player = ? AND time > ?",
                 {who.tenant, who.id, Now() - day})[0]
            .Number(0);
    if (today >= mostInADay) return Answer::Error(429, "These are too many letters for a day");
    const std::vector<Row> number = call.database.Run(
        "INSERT INTO letters (tenant, player, letter, time) VALUES (?, ?, ?, ?) RETURNING number",
        {who.tenant, who.id, body, Now()});
    return Json{{"number", number[0].Number(0)}};
}

// --- What they report of others

struct Details {
    std::string id;

    static auto Fields() { return Engine::Members<Engine::As("report_id", &Details::id)>(); }
};
struct Report {
    Details details;

    static auto Fields() { return Engine::Members<Engine::As("report_details", &Report::details)>(); }
};

Answer File(const Call& call, const Report& report) {
    const std::string key = "Basic " + Engine::ToBase64(call.settings.reportsKey + ':');
    if (call.settings.reportsKey.empty() || call.Header("authorization") != key)
        return Answer::Error(401, "Reports are taken only with their key");
    if (report.details.id.empty()) return Answer::Error(400, "A report needs an id");
    // One that is sent again is the same.
    call.database.Run(
        "INSERT OR IGNORE INTO reports VALUES (?, ?, ?, ?, ?, ?)",
        {report.details.id, call.player.tenant, call.player.id, call.path[2], BodyOf(call), Now()});
    if (call.IsTooMuchIn("reports", "reporter")) return Answer::Error(409, "These are too many reports");
    return Json::object();
}

// --- For whoever reads them, where that is a developer

template <class Tell>
Answer List(const Call& call, const std::string& query, Tell tell) {
    if (!call.settings.isForDevelopers) return Answer::Error(403, "Only who runs the servers may read these");
    Json list = Json::array();
    for (const Row& row : call.database.Run(query, {call.player.tenant})) list.push_back(tell(row));
    return list;
}

Answer Letters(const Call& call) {
    return List(
        call, "SELECT number, player, letter FROM letters WHERE tenant = ? ORDER BY number DESC LIMIT 100",
        [](const Row& row) {
            return Json{{"number", row.Number(0)}, {"player", row[1]}, {"letter", Engine::ParseJson(row[2])}};
        });
}

Answer Reports(const Call& call) {
    return List(
        call, "SELECT kind, reporter, report FROM reports WHERE tenant = ? ORDER BY time DESC LIMIT 100",
        [](const Row& row) {
            return Json{{"kind", row[0]}, {"reporter", row[1]}, {"report", Engine::ParseJson(row[2])}};
        });
}

}  // namespace

// The help desk: keeps what players write, and what they report of others beside the platform's own reports.
Service Support() {
    return {.names = {"support"},
            .tables =
                {"letters (number INTEGER PRIMARY KEY AUTOINCREMENT, tenant TEXT, player TEXT, letter TEXT, "
                 "time INTEGER)"},
            .indexes = {"letters_of_player ON letters (tenant, player, time)",
                        "letters_latest ON letters (tenant)"},
            .operations = {{"POST /api/v1/letters", Take, Says::Pages},
                           {"GET /api/v1/letters", Letters},
                           {"POST /api/reports/player", File, Says::Pages},
                           {"POST /api/reports/clan", File, Says::Pages},
                           {"POST /api/reports/chat", File, Says::Pages},
                           {"GET /api/reports", Reports}}};
}

}  // namespace Backend
