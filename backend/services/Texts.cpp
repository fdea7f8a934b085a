#include <algorithm>

#include "backend/Service.h"
#include "engine/storage/Files.h"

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

Answer TextsIn(const std::string& language, const Call& call) {
    const std::optional<std::string> texts =
        IsLanguage(language) ? Engine::ReadWholeFile(FileOf(language, call)) : std::nullopt;
    return texts ? Answer(200, *texts) : Answer::Error(404, "There are no newer texts");
}

Answer Send(const Call& call) { return TextsIn(call.path[1], call); }

Answer Describe(const Call& call) {
    const std::string language = call.Query("language");
    Answer file = TextsIn(language, call);
    if (file.IsRefusal()) return file;
    constexpr const char* version = "dired_i18n_version";
    const Json texts = Engine::ParseJson(file.body);
    // Games fetch a file once. One that was written later is another.
    const auto written =
        std::chrono::file_clock::to_sys(std::filesystem::last_write_time(FileOf(language, call)));
    return Json{{"url", "https://localization.loopride.example/texts/" + language},
                {"language", language},
                {"version", std::chrono::floor<std::chrono::seconds>(written).time_since_epoch().count()},
                {"assetSize", file.body.size()},
                {"metadata", {{version, texts.value(version, "")}}}};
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
