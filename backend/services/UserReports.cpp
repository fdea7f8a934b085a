/*
 * Stores each report as one row that holds the raw request body, whichever of the three POST paths
 * brought it. File checks the reason and the day's count, inserts the row, and then asks whether
 * the table holds too much. Forget later finds rows by the account named inside the body, through
 * the same SQL expression that an index is built on.
 */
#include "backend/Service.h"
#include "engine/core/Clock.h"
#include "engine/core/Uuid.h"

namespace Backend {
namespace {

using Engine::Json;

// Only the reason is read from the body, to see that there is one; the other parts are kept unread
// in call.body.
struct Report {
    std::vector<std::string> reason;

    static auto Fields() { return Engine::Members<&Report::reason>(); }
};

Answer File(const Call& call, const Report& report) {
    constexpr int mostInADay = 20, day = 24 * 3'600;
    if (report.reason.empty()) return Answer::Error(400, "A report needs a reason");
    // The day is a sliding window of 86,400 seconds up to now, not a calendar day.
    const std::int64_t now = Engine::Clock::Current().UtcNow().UnixSeconds();
    const std::int64_t today =
        call.database
            .Run("SELECT count(*) FROM reports WHERE tenant = ? AND reporter = ? AND time > ?",
                 {call.player.tenant, call.player.id, now - day})[0]
            .Number(0);
    // With 19 reports in the window the 20th is still taken; with 20 the next is refused.
    if (today >= mostInADay) return Answer::Error(409, "These are too many reports for a day");
    const std::string id = Engine::NewUuid();
    // The values stand in the order of the table's columns, so path[1] becomes the kind.
    call.database.Run("INSERT INTO reports VALUES (?, ?, ?, ?, ?, ?)",
                      {id, call.player.tenant, call.player.id, call.path[1], call.body, now});
    // Asked after the insert, so the new row is already in the table.
    if (call.IsTooMuchIn("reports", "reporter")) return Answer::Error(409, "These are too many reports");
    return Json{{"report_id", id}};
}

// Who is reported, as the platform's reports and the help desk's name them.
constexpr const char* reported =
    "CASE WHEN json_valid(report) THEN coalesce(json_extract(report, '$.reported_account_id'), "
    "json_extract(report, '$.defendant.support_id')) END";

// Goes by the account that a report is about, not by its reporter. A body that isn't valid JSON
// gives NULL there, which equals nothing, so its row stays. The index reports_about helps only
// while both use the same expression.
void Forget(const Call& call) {
    call.database.Run("DELETE FROM reports WHERE tenant = ? AND " + std::string(reported) + " = ?",
                      {call.player.tenant, call.player.id});
}

}  // namespace

// Keeps what players report of others, for whoever has to decide about it.
Service UserReports() {
    return {.names = {"user-report"},
            .tables = {"reports (id TEXT PRIMARY KEY, tenant TEXT, reporter TEXT, kind TEXT, report TEXT, "
                       "time INTEGER) WITHOUT ROWID"},
            .indexes = {"reports_by_time ON reports (tenant, reporter, time)",
                        "reports_latest ON reports (tenant, time)",
                        "reports_about ON reports (tenant, " + std::string(reported) + ")"},
            .operations = {{"POST /user-report/player", File, Says::Pages},
                           {"POST /user-report/clan", File, Says::Pages},
                           {"POST /user-report/chat-message", File, Says::Pages}},
            .forget = Forget};
}

}  // namespace Backend
