#include "backend/Service.h"
#include "engine/core/Clock.h"
#include "engine/core/Uuid.h"

namespace Backend {
namespace {

using Engine::Json;

struct Report {
    std::vector<std::string> reason;

    static auto Fields() { return Engine::Members<&Report::reason>(); }
};

Answer File(const Call& call, const Report& report) {
    if (report.reason.empty()) return Answer::Error(400, "A report needs a reason");
    const std::string id = Engine::NewUuid();
    call.database.Run("INSERT INTO reports VALUES (?, ?, ?, ?, ?, ?)",
                      {id, call.player.tenant, call.player.id, call.path[1], call.body,
                       Engine::Clock::Current().UtcNow().UnixSeconds()});
    if (call.IsTooMuchIn("reports", "reporter")) return Answer::Error(409, "These are too many reports");
    return Json{{"report_id", id}};
}

void Forget(const Call& call) {
    call.database.Run(
        "DELETE FROM reports WHERE tenant = ? AND json_valid(report) "
        "AND json_extract(report, '$.reported_account_id') = ?",
        {call.player.tenant, call.player.id});
}

}  // namespace

// Keeps what players report of others, for whoever has to decide about it.
Service UserReports() {
    return {.names = {"user-report"},
            .tables = {"reports (id TEXT PRIMARY KEY, tenant TEXT, reporter TEXT, kind TEXT, report TEXT, "
                       "time INTEGER) WITHOUT ROWID"},
            .indexes = {"reports_of_player ON reports (tenant, reporter)"},
            .operations = {{"POST /user-report/player", File, Says::Pages},
                           {"POST /user-report/clan", File, Says::Pages},
                           {"POST /user-report/chat-message", File, Says::Pages}},
            .forget = Forget};
}

}  // namespace Backend
