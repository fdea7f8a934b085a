#include <fstream>

#include "backend/Service.h"

namespace Backend {
namespace {

namespace fs = std::filesystem;
using Engine::Json;

struct Batch {
    std::string app_id;
    Json headers;
    std::vector<Json> events;

    static auto Fields() { return Engine::Members<&Batch::app_id, &Batch::headers, &Batch::events>(); }
};

// Nobody throws old events away but we ourselves.
void MakeRoom(const fs::path& file) {
    constexpr std::uintmax_t largest = 20 << 20;
    std::error_code missing;
    if (const std::uintmax_t size = fs::file_size(file, missing); missing || size < largest) return;
    fs::path old = file;
    fs::rename(file, old.replace_extension("old.jsonl"), missing);
}

Answer Collect(const Call& call, const Batch& batch) {
    const fs::path file = call.settings.folder / "events.jsonl";
    MakeRoom(file);
    std::string lines;
    for (const Json& event : batch.events) {
        if (!event.is_object()) return Answer::Error(400, "An event has a name and parameters");
        // First, and nobody else's.
        Json line{{"player", call.player.id}};
        line.update(event);
        line["player"] = call.player.id;
        lines += line.dump(-1, ' ', false, Json::error_handler_t::replace) + '\n';
    }
    std::ofstream(file, std::ios::app) << lines;
    return {};
}

}  // namespace

// Takes what games tell of their players, and writes it into "events.jsonl", an event a line, for whoever
// wants to watch them play: tail -f events.jsonl
Service Analytics() {
    return {.names = {"analytics"}, .operations = {{"POST /v1/events", Collect, Says::Files}}};
}

}  // namespace Backend
