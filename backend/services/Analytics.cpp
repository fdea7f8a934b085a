#include "backend/Letters.h"
#include "backend/LineFile.h"
#include "backend/Service.h"

namespace Backend {
namespace {

using Engine::Json;

struct Batch {
    std::string app_id;
    Json headers;
    std::vector<Json> events;

    static auto Fields() { return Engine::Members<&Batch::app_id, &Batch::headers, &Batch::events>(); }
};

std::filesystem::path FileFor(const Call& call) { return call.settings.folder / "events.jsonl"; }

Answer Collect(const Call& call, const Batch& batch) {
    ExpectFewLines(batch.events, batch.headers);
    std::vector<Json> lines;
    for (const Json& event : batch.events) {
        if (!event.is_object()) return Answer::Error(400, "An event has a name and parameters");
        // First, and nobody else's.
        Json line{{"player", call.player.id}};
        line.update(event);
        line["player"] = call.player.id;
        line["from"] = batch.headers;
        lines.push_back(std::move(line));
    }
    if (!IsTakenAlready(call)) AddLines(FileFor(call), lines);
    return {};
}

void Forget(const Call& call) {
    DropLines(FileFor(call), "{\"player\":" + Engine::WriteJson(call.player.id));
}

}  // namespace

// Takes what games tell of their players, and writes it into "events.jsonl", an event a line, for whoever
// wants to watch them play: tail -F events.jsonl
Service Analytics() {
    return {.names = {"analytics"},
            .tables = {takenLetters},
            .operations = {{"POST /v1/events", Collect, Says::Files}},
            .forget = Forget};
}

}  // namespace Backend
