#include "backend/GivenFile.h"
#include "backend/Service.h"
#include "engine/data/TolerantList.h"

namespace Backend {
namespace {

using Engine::Json;

struct Evaluation {
    Json attributes;
    static auto Fields() { return Engine::Members<&Evaluation::attributes>(); }
};

struct Segment {
    std::int64_t id = 0;
    // What players must have for it, and how much at least.
    Engine::OrderedMap<std::string, double> least;

    static auto Fields() { return Engine::Members<&Segment::id, &Segment::least>(); }
};

bool Belongs(const Json& player, const Segment& segment) {
    for (const auto& [attribute, least] : segment.least) {
        const auto found = player.find(attribute);
        if (found == player.end() || !found->is_number() || found->get<double>() < least) return false;
    }
    return true;
}

Answer Evaluate(const Call& call, const Evaluation& player) {
    if (!call.Header("authorization").starts_with("keypair "))
        return Answer::Error(401, "The game has to say who it is");
    if (!player.attributes.is_object()) return Answer::Error(400, "Attributes have names");
    Json segments = Json::array();
    const Json plan = ReadGivenFile(call.settings.folder / "audiences.json").value_or(Json::array());
    for (const Segment& segment : Engine::ReadAs<Engine::TolerantList<Segment>>(plan)) {
        if (Belongs(player.attributes, segment))
            segments.push_back({{"id", segment.id}, {"is_default", false}});
    }
    if (segments.empty()) segments.push_back({{"id", 0}, {"is_default", true}});
    return Json{{"segments", segments}};
}

}  // namespace

// Says which audiences a player belongs to. Whoever runs the servers may put a list of them into
// "audiences.json": [{"id": 7, "least": {"level": 20, "coins": 1000}}]
Service Audiences() {
    return {.names = {"audience"}, .operations = {{"POST /api/v1/segments/evaluate", Evaluate, Says::Pages}}};
}

}  // namespace Backend
