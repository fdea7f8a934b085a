#include "backend/services/Texts.h"

#include <algorithm>

#include "engine/storage/Files.h"

namespace Backend {
namespace {

using Engine::Json;

bool IsLanguage(const std::string& id) {
    return !id.empty() && std::ranges::all_of(id, [](char letter) {
        return (letter >= 'a' && letter <= 'z') || (letter >= 'A' && letter <= 'Z') || letter == '-';
    });
}

}  // namespace

Texts::Texts(std::filesystem::path folder) : folder(std::move(folder)) {
    On("GET /api/url/localization",
       [this](const Request& request) { return Describe(request.Query("language")); });
    On("GET /texts/*", [this](const Request& request) { return Send(request.path[1]); });
}

Answer Texts::Send(const std::string& language) const {
    const std::optional<std::string> texts =
        IsLanguage(language) ? Engine::ReadWholeFile(folder / (language + ".json")) : std::nullopt;
    return texts ? Answer(200, *texts) : Answer::Error(404, "There are no newer texts");
}

Answer Texts::Describe(const std::string& language) const {
    Answer file = Send(language);
    if (file.status != 200) return file;
    constexpr const char* version = "dired_i18n_version";
    const Json texts = Engine::ParseJson(file.body);
    return Json{{"url", "https://localization.loopride.example/texts/" + language},
                {"language", language},
                {"version", 1},
                {"assetSize", file.body.size()},
                {"metadata", {{version, texts.value(version, "")}}}};
}

}  // namespace Backend
