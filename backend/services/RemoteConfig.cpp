#include "backend/GivenFile.h"
#include "backend/Service.h"

namespace Backend {
namespace {

using Engine::Json;

// Players who stay out of a test say so, and are told that it is as they want.
void LeaveOut(const Call& call, Json& config) {
    const Json::json_pointer tests("/DiredABTests/tests");
    if (!config.contains(tests) || !config[tests].is_array()) return;
    for (Json& test : config[tests]) {
        if (!test.is_object()) continue;
        const std::string version = call.Query("abt[" + test.value("name", "") + ']');
        if (version.starts_with('-')) test["version"] = -std::abs(test.value("version", 1));
    }
}

Answer Fetch(const Call& call) {
    const std::filesystem::path file = call.settings.folder / "remote-config.json";
    const std::optional<Json> given = ReadGivenFile(file);
    // Games go on with what they know.
    if (!given && std::filesystem::exists(file)) return Answer::Error(404, "The configuration has a fault");
    Json config = given.value_or(Json::object());
    LeaveOut(call, config);
    return config;
}

Answer Accept(const Call&) { return {}; }

}  // namespace

// Hands out "remote-config.json", which whoever runs the servers may put there. It may name experiments, and
// how players are followed through them; nobody here looks at what comes of that.
Service RemoteConfig() {
    return {.names = {"remote-config", "experiments"},
            .operations = {{"GET /config", Fetch}, {"POST /api/v1/experiments/trackings", Accept}}};
}

}  // namespace Backend
