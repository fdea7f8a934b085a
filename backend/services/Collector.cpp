#include "backend/Letters.h"
#include "backend/LineFile.h"
#include "backend/Service.h"

namespace Backend {
namespace {

using Engine::Json;

struct Scope {
    std::vector<Json> metrics;
    static auto Fields() { return Engine::Members<&Scope::metrics>(); }
};
struct Resource {
    std::vector<Scope> scopeMetrics;
    static auto Fields() { return Engine::Members<&Resource::scopeMetrics>(); }
};
struct Measured {
    std::vector<Resource> resourceMetrics;
    static auto Fields() { return Engine::Members<&Measured::resourceMetrics>(); }
};

struct Logged {
    std::string session_id;
    std::vector<Json> messages;
    static auto Fields() { return Engine::Members<&Logged::session_id, &Logged::messages>(); }
};

Answer KeepMetrics(const Call& call, const Measured& measured) {
    if (IsTakenAlready(call)) return {};
    std::vector<Json> lines;
    for (const Resource& resource : measured.resourceMetrics) {
        for (const Scope& scope : resource.scopeMetrics)
            lines.insert(lines.end(), scope.metrics.begin(), scope.metrics.end());
    }
    AddLines(call.settings.folder / "metrics.jsonl", lines);
    return {};
}

Answer KeepLog(const Call& call, const Logged& logged) {
    ExpectFewLines(logged.messages, logged.session_id);
    std::vector<Json> lines;
    for (const Json& message : logged.messages) {
        if (!message.is_object()) return Answer::Error(400, "A message has a text and a level");
        Json& line = lines.emplace_back(Json{{"session", logged.session_id}});
        line.update(message);
    }
    if (!IsTakenAlready(call)) AddLines(call.settings.folder / "logs.jsonl", lines);
    return {};
}

}  // namespace

// Takes what games measure and log, for whoever looks for a fault: "metrics.jsonl" and "logs.jsonl".
Service Collector() {
    return {.names = {"telemetry", "remote-logging"},
            .tables = {takenLetters},
            .operations = {{"POST /v1/metrics", KeepMetrics, Asks::Anybody, Says::Files},
                           {"POST /v1/flush", KeepLog, Asks::Anybody, Says::Files}}};
}

}  // namespace Backend
