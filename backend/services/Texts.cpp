#include <algorithm>

#include "backend/GivenFile.h"
#include "backend/Service.h"

namespace Backend {
namespace {

using Engine::Json;

bool IsLanguage(const std::string& id) {
    return !id.empty() && std::ranges::all_of(id, [](char letter) {
        return (letter >= 'a' && letter <= 'z') || (letter >= 'A' && letter <= 'Z') || letter == '-';
    });
}

std::filesystem::path FileOf(const std::string& language, const Call& call) {
    return call.settings.folder / "texts" / (language + ".json");
}

std::optional<Json> TextsIn(const std::string& language, const Call& call) {
    return IsLanguage(language) ? ReadGivenFile(FileOf(language, call)) : std::nullopt;
}

Answer Missing() { return Answer::Error(404, "There are no newer texts"); }

Answer Send(const Call& call) {
    const std::optional<Json> texts = TextsIn(call.path[1], call);
    return texts ? Answer(*texts) : Missing();
}

Answer Describe(const Call& call) {
    const std::string language = call.Query("language");
    const std::optional<Json> texts = TextsIn(language, call);
    if (!texts) return Missing();
    constexpr const char* version = "dired_i18n_version";
    // Games fetch a file once. One that was written later is another.
    const auto written =
        std::chrono::file_clock::to_sys(std::filesystem::last_write_time(FileOf(language, call)));
    return Json{{"url", "https://localization.loopride.example/texts/" + language},
                {"language", language},
                {"version", std::chrono::floor<std::chrono::seconds>(written).time_since_epoch().count()},
                {"assetSize", Answer(*texts).body.size()},
                {"metadata", {{version, texts->value(version, "")}}}};
}

}  // namespace

// Offers newer texts than those that the game came with: a file for each language, put into the folder
// "texts" by whoever has them.
Service Texts() {
    return {.names = {"localization"},
            .operations = {{"GET /api/url/localization", Describe, Asks::Anybody},
                           {"GET /texts/*", Send, Asks::Anybody}}};
}

}  // namespace Backend
