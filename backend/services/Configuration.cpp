#include <algorithm>

#include "backend/Bounds.h"
#include "backend/GivenFile.h"
#include "backend/Service.h"

namespace Backend {
namespace {

using Engine::Json;

bool IsName(std::string_view text) {
    return !text.empty() && std::ranges::all_of(text, [](unsigned char letter) {
        return std::isalnum(letter) || letter == '-' || letter == '_';
    });
}

std::vector<std::string> AllNames(const std::filesystem::path& folder) {
    std::vector<std::string> names;
    std::error_code none;
    for (const auto& file : std::filesystem::directory_iterator(folder, none))
        if (IsName(file.path().stem().string())) names.push_back(file.path().stem());
    std::ranges::sort(names);
    return names;
}

Answer Fetch(const Call& call) {
    const std::filesystem::path folder = call.settings.folder / "configuration";
    const std::vector<std::string> wanted = call.Names("configurationScopes");
    if (wanted.size() > Bounds::mostNames) {
        const Json error{
            {"code", 3}, {"message", "There aren't that many scopes"}, {"details", Json::array()}};
        return {400, error.dump()};
    }
    Json answer{{"configurations", Json::object()}};
    Json& found = answer["configurations"];
    for (const std::string& name : wanted.empty() ? AllNames(folder) : wanted) {
        // One that no file here can have is missing, and costs none of the others.
        if (!IsName(name)) continue;
        if (std::optional<Json> scope = ReadGivenFile(folder / (name + ".json")))
            found[name] = std::move(*scope);
    }
    return answer;
}

}  // namespace

// Hands out the game's configurations: a file for each scope, put into the folder "configuration" by whoever
// has them. Who names none gets all.
Service Configuration() {
    return {.names = {"configuration"}, .operations = {{"GET /v1/configurations", Fetch, Asks::Anybody}}};
}

}  // namespace Backend
