#include "backend/services/CloudSave.h"

#include "engine/core/Clock.h"

namespace Backend {
namespace {

using Engine::Json;

struct PublishRequest {
    std::string tenant_id, account_id;
    Json document;

    static auto Fields() {
        using Own = PublishRequest;
        return Engine::Members<&Own::tenant_id, &Own::account_id, &Own::document>();
    }
};

struct PublicRequest {
    std::string tenant_id, account_id;
    std::vector<std::string> public_account_ids;

    static auto Fields() {
        using Own = PublicRequest;
        return Engine::Members<&Own::tenant_id, &Own::account_id, &Own::public_account_ids>();
    }
};

Answer Stranger() { return Answer::Error(401, "This player isn't signed in"); }

}  // namespace

CloudSave::CloudSave(Database& database, const Authentication& players)
    : database(database),
      players(players) {
    // Kinds are "documents", which are private, and "public-documents".
    database.Run(
        "CREATE TABLE IF NOT EXISTS documents (tenant TEXT, account TEXT, kind TEXT, id TEXT, time INTEGER, "
        "document TEXT, PRIMARY KEY (tenant, account, kind, id)) WITHOUT ROWID");
    On("GET /documents/*", [this](const Request& request) { return Fetch(request); });
    On("POST /documents/*", [this](const Request& request) { return Publish(request); });
    On("POST /public-documents/*", [this](const Request& request) { return Publish(request); });
    On("POST /get-public-documents/*", [this](const Request& request) { return FetchPublic(request); });
}

Answer CloudSave::Fetch(const Request& request) {
    const std::string tenant = request.Query("tenant_id"), account = request.Query("account_id");
    if (!players.ComesFrom(request, tenant, account)) return Stranger();
    const std::vector<Row> found = database.Run(
        "SELECT time, document FROM documents "
        "WHERE tenant = ? AND account = ? AND kind = 'documents' AND id = ?",
        {tenant, account, request.path[1]});
    if (found.empty()) return Answer::Error(404, "There is no such document");
    const Json document{{"documentId", request.path[1]},
                        {"timestampMilli", std::stoll(found[0][0])},
                        {"data", Json::parse(found[0][1])}};
    return Json{{"document", document}};
}

Answer CloudSave::FetchPublic(const Request& request) {
    const auto wanted = request.Read<PublicRequest>();
    if (!players.ComesFrom(request, wanted.tenant_id, wanted.account_id)) return Stranger();
    Json documents = Json::array();
    for (const std::string& account : wanted.public_account_ids) {
        const std::vector<Row> found = database.Run(
            "SELECT document FROM documents "
            "WHERE tenant = ? AND account = ? AND kind = 'public-documents' AND id = ?",
            {wanted.tenant_id, account, request.path[1]});
        if (!found.empty()) documents.push_back({{"accountId", account}, {"data", Json::parse(found[0][0])}});
    }
    return Json{{"documents", documents}};
}

Answer CloudSave::Publish(const Request& request) {
    const auto wanted = request.Read<PublishRequest>();
    if (!players.ComesFrom(request, wanted.tenant_id, wanted.account_id)) return Stranger();
    const std::int64_t time = Engine::Clock::Current().UtcNow().UnixMilliseconds();
    database.Run("INSERT OR REPLACE INTO documents VALUES (?, ?, ?, ?, ?, ?)",
                 {wanted.tenant_id, wanted.account_id, request.path[0], request.path[1], std::to_string(time),
                  wanted.document.dump()});
    return Json{{"documentId", request.path[1]}, {"timestampMilli", time}};
}

}  // namespace Backend
