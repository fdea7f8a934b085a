/*
 * Joins the texts that came with the game and those downloaded later into the player's files.
 * ReadLanguage lays the downloaded ones over the built ones and falls back to the built ones when
 * they don't fit. KeepNewerLanguage tries the same update on what ReadLanguage gives, and writes
 * the file when it succeeds. Ids are checked before they become part of a file's name here.
 */
#include "localization/LanguageFiles.h"

#include <algorithm>

#include "engine/core/Journal.h"
#include "engine/data/ReadData.h"
#include "engine/storage/Content.h"
#include "engine/storage/Files.h"

namespace Vuderaz::Localization {
namespace {

using Engine::LogError;
using Engine::Result;

struct MetaData {
    static auto Fields() {
        return Engine::Members<Engine::As("build_time_languages", &MetaData::languages)>();
    }

    std::vector<std::string> languages;
};

// Ids become names of files, and some of them come from outside.
bool IsLanguageId(std::string_view id) {
    const auto isFit = [](char letter) {
        // Neither dots nor slashes pass, so an id can't lead to another folder. Setting bit 32
        // makes capitals small: 'B', 66, becomes 98, 'b'.
        return letter == '-' || (letter >= '0' && letter <= '9') ||
               ((letter | 32) >= 'a' && (letter | 32) <= 'z');
    };
    // Over an empty id all_of would be true, hence the first test.
    return !id.empty() && std::ranges::all_of(id, isFit);
}

std::string NewerFile(const std::string& languageId) { return "RemoteLocalization/" + languageId + ".json"; }

std::optional<LanguageData> ReadBuiltLanguage(const std::string& languageId) {
    const std::string name = "localization/" + languageId;
    const std::optional<std::string> json = Engine::Content::Current().Text(name);
    if (!json) return std::nullopt;
    Result<LanguageData> texts = LanguageData::Read(*json);
    if (texts) return std::move(texts).value();
    // A broken file is logged and then counts like a missing one.
    LogError("Failed to read built language at " + name + ": " + Engine::Describe(texts.error()));
    return std::nullopt;
}

Result<> Update(LanguageData& texts, const std::string& json) {
    const Result<LanguageData> newer = LanguageData::Read(json);
    // Texts that can't be read and texts that are refused both end as an error for the caller.
    return newer ? texts.Update(*newer) : newer.error();
}

}  // namespace

std::vector<LanguageInfo> ReadLanguages() {
    const std::string name = "localization/localization_metadata";
    const std::optional<std::string> json = Engine::Content::Current().Text(name);
    if (!json) return {};
    std::vector<LanguageInfo> languages;
    try {
        const auto metaData = Engine::ReadAs<MetaData>(Engine::ParseJson(*json));
        // Runs after the whole file has been read, so an error in reading leaves the list empty.
        std::ranges::transform(metaData.languages, std::back_inserter(languages), LanguageInfo::Of);
    } catch (const Engine::DataError& error) {
        LogError("Failed to read built MetaData at " + name + ": " + error.what());
    }
    return languages;
}

std::optional<LanguageData> ReadLanguage(const std::string& languageId) {
    if (!IsLanguageId(languageId)) return std::nullopt;
    std::optional<LanguageData> texts = ReadBuiltLanguage(languageId);
    const Engine::Files& files = Engine::Files::Current();
    const std::optional<std::string> json = files.Read(NewerFile(languageId));
    if (!json) return texts;

    // Works on a copy, so that the built texts are still there to fall back on. Without built ones
    // it starts from nothing, and a language that was only downloaded is still found.
    LanguageData updated = texts.value_or(LanguageData());
    const Result<> update = Update(updated, *json);
    if (update) return updated;
    // The game was updated meanwhile, or the file took harm. The next one that is brought may serve again.
    Engine::Log("Downloaded texts of " + languageId + " are put away: " + Engine::Describe(update.error()));
    // From here on HasNewerLanguage says no for it, unless another file is kept.
    files.Delete(NewerFile(languageId));
    return texts;
}

Result<> KeepNewerLanguage(const std::string& languageId, const std::string& json) {
    if (!IsLanguageId(languageId)) return Engine::MakeError("This is no language: '" + languageId + "'");
    // Includes what was downloaded before, so the same version isn't taken twice.
    LanguageData texts = ReadLanguage(languageId).value_or(LanguageData());
    const Result<> update = Update(texts, json);
    // Writes the text as it came, not the merged one; ReadLanguage merges it with the built texts
    // again. It replaces the earlier download, so keys that only that one had are gone at the next
    // reading.
    return update ? Engine::Files::Current().Write(NewerFile(languageId), json) : update;
}

bool HasNewerLanguage(const std::string& languageId) {
    // Tells that a file is there, not that its texts fit.
    return IsLanguageId(languageId) && Engine::Files::Current().Exists(NewerFile(languageId));
}

}  // namespace Vuderaz::Localization
