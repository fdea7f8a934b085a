/*
 * Reads the shared styles at the first lookup and answers from them afterwards. Shared styles and
 * those of single texts go through the same ReadStyle, which copies a base and then lays the given
 * members over it.
 */
#include "engine/text/TextStyles.h"

#include "engine/core/Journal.h"
#include "engine/data/ReadData.h"
#include "engine/storage/Content.h"

namespace Engine {
namespace {

void ReadStyle(Json json, TextStyle& style) {
    if (json.is_object() && json.contains("like")) {
        const std::string base = ReadAs<std::string>(json["like"]);
        const TextStyle* shared = TextStyles::Current().Find(base);
        DataReader::Expect(shared, "there is no such style");
        style = *shared;
        // The reader refuses members it doesn't know, and "like" is none of the style's fields.
        json.erase("like");
    }
    DataReader(DataReader::UnknownMembers::Refused).ReadFields(json, style);
}

}  // namespace

const TextStyle* TextStyles::Find(const std::string& name) {
    if (!styles) Load();
    return styles->Find(name);
}

void TextStyles::Load() {
    // Stands before reading begins, so that a "like" looks among the styles read so far instead of
    // loading again.
    styles.emplace();
    const std::optional<std::string> text = Content::Current().Text("styles");
    if (!text) return LogError("There are no text styles: styles.json is missing");
    try {
        const Json all = ParseJson(*text);
        for (const auto& [name, json] : all.items())
            DataReader::Within(name, [&, &name = name, &json = json] { ReadStyle(json, (*styles)[name]); });
    } catch (const DataError& error) {
        LogError(error.Within("styles").what());
    }
}

void ReadFrom(const Json& json, LabelStyle& style) {
    ReadStyle(json.is_string() ? Json{{"like", json}} : json, style);
}

}  // namespace Engine
