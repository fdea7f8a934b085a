/*
 * Reads the texts of a language from JSON and merges newer ones into them. Read fills the map,
 * then takes the version out of it and parses it. Update compares the versions first and then,
 * text by text, what Placeholders finds in the old and the new. What is wrong with the input comes
 * back as an error in the Result.
 */
#include "localization/LanguageData.h"

#include <algorithm>
#include <charconv>
#include <nlohmann/json.hpp>

#include "engine/core/Journal.h"

namespace Vuderaz::Localization {

using Engine::MakeError;
using Engine::Result;

std::optional<TextsVersion> ParseTextsVersion(std::string_view text) {
    TextsVersion version;
    const char* next = text.data();
    const char* end = next + text.size();
    while (true) {
        int part = 0;
        const auto [after, fault] = std::from_chars(next, end, part);
        // Fails for a part without digits, as in "1." or an empty text, and for one too large for
        // an int. The minus sign is something from_chars accepts, so it is checked apart.
        if (fault != std::errc() || part < 0) return std::nullopt;
        version.push_back(part);
        if (after == end) break;
        if (*after != '.') return std::nullopt;
        next = after + 1;
    }
    // Two to four parts: "1.10" becomes {1, 10}, while "1" is none.
    if (version.size() < 2 || version.size() > 4) return std::nullopt;
    return version;
}

std::vector<std::string> Placeholders(std::string_view text) {
    std::vector<std::string> found;
    while (true) {
        // Without a brace the whole rest is cut off, which ends the loop.
        const std::size_t brace = std::min(text.find_first_of("{}"), text.size());
        text.remove_prefix(brace);
        if (text.empty()) break;
        // A doubled brace stands for the brace itself and asks for nothing.
        if (text.size() > 1 && text[0] == text[1]) {
            text.remove_prefix(2);
            continue;
        }
        // A lone closing brace is found as "}", and an opening one that is never closed as all the
        // rest of the text.
        const std::size_t end = text[0] == '}' ? 0 : text.find('}');
        // Adding one to npos would give 0: nothing would be cut off and the loop would never end.
        found.emplace_back(text.substr(0, end == text.npos ? end : end + 1));
        text.remove_prefix(found.back().size());
    }
    // Each language has them in an order of its own, and some say a thing twice.
    std::ranges::sort(found);
    const auto [from, to] = std::ranges::unique(found);
    found.erase(from, to);
    return found;
}

Result<LanguageData> LanguageData::Read(std::string_view json) {
    if (json.size() > largestFile) return MakeError("This is too large for the texts of a language");
    // Sorted by key, where the order in which they stand would take for ever with very many.
    const auto members = nlohmann::json::parse(json, nullptr, false, true);
    if (!members.is_object()) return MakeError("Failed to parse JSON into Language");

    LanguageData data;
    for (const auto& [key, value] : members.items()) {
        if (!value.is_string()) return MakeError("The text of '" + key + "' is none");
        data.texts.emplace(key, value.get<std::string>());
    }
    const auto version = data.texts.find(versionKey);
    if (version == data.texts.end())
        return MakeError("Language JSON is incomplete (missing dired_i18n_version)");
    const std::optional<TextsVersion> parsed = ParseTextsVersion(version->second);
    if (!parsed) return MakeError("This is no version: '" + version->second + "'");
    data.version = *parsed;
    // The version is no text of the game: Find shouldn't give it, nor Update merge it.
    data.texts.erase(version);
    return data;
}

const std::string* LanguageData::Find(std::string_view key) const {
    const auto found = texts.find(key);
    return found == texts.end() ? nullptr : &found->second;
}

Result<> LanguageData::Update(const LanguageData& newer) {
    // Equal versions are refused too. Data that was never read has an empty version, which comes
    // before any parsed one.
    if (newer.version <= version) return MakeError("These texts are not newer");
    for (const auto& [key, text] : newer.texts) {
        // Where its own text has "{0}" and "{1}", a newer one with "{0}" is taken and one with
        // "{2}" is not. A key it doesn't have yet is taken unchecked.
        const std::string* own = Find(key);
        // It may say less than it is told.
        if (own && !std::ranges::includes(Placeholders(*own), Placeholders(text))) {
            Engine::Log("The newer text of '" + key + "' is left out: it has other placeholders");
        } else {
            texts.insert_or_assign(key, text);
        }
    }
    version = newer.version;
    return {};
}

}  // namespace Vuderaz::Localization
