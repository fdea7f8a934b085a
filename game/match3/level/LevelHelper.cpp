#include "game/match3/level/LevelHelper.h"

#include <algorithm>
#include <map>
#include <nlohmann/json.hpp>

#include "engine/core/Format.h"
#include "engine/data/Json.h"
#include "game/match3/level/LevelFile.h"

namespace Rivoze::Source::Match3 {
namespace {

using Engine::Json;

// The level as its file shows it, but with every record written out wherever it stands.
class WrittenOut {
public:
    explicit WrittenOut(const Level& level) : json(Engine::ParseJson(LevelFile::Write(level))) {
        Expand(json);
    }
    Json json;

private:
    void Expand(Json& value) {
        if (value.is_object() && value.contains("$ref")) value = shared.at(value["$ref"].get<std::string>());
        for (Json& below : value) {
            if (below.is_structured()) Expand(below);
        }
        if (!value.is_object() || !value.contains("$id")) return;
        const std::string id = value["$id"];
        value.erase("$id");
        if (value.contains("$content")) value = Json(value["$content"]);
        shared[id] = value;
    }

    std::map<std::string, Json> shared;
};

std::string NameOfKind(const Json& record) {
    if (record.is_null()) return "nothing";
    const std::string type = record.is_object() ? record.value("$type", "") : "";
    return type.empty() ? record.dump() : type.substr(type.rfind('.') + 1);
}

class Comparison {
public:
    Comparison(int width, LevelHelper::Rules rules) : width(width), rules(rules) {}

    void Compare(const std::string& place, const Json& expected, const Json& found) {
        if (expected == found) return;
        const bool isOtherKind = expected.type() != found.type() || NameOfKind(expected) != NameOfKind(found);
        if (expected.is_object() && found.is_object() && (!isOtherKind || !expected.contains("$type"))) {
            for (const auto& [key, value] : expected.items()) {
                if (Counts(expected, key)) Compare(Below(place, key), value, found.value(key, Json()));
            }
        } else if (expected.is_array() && found.is_array() && expected.size() == found.size()) {
            for (std::size_t i = 0; i < expected.size(); ++i) Compare(Entry(place, i), expected[i], found[i]);
        } else if (expected.is_array() && found.is_array()) {
            differences.push_back(
                Engine::Format("{0} has {1} entries instead of {2}", place, found.size(), expected.size()));
        } else {
            differences.push_back(place + " is " + NameOfKind(found) + " instead of " + NameOfKind(expected));
        }
    }

    std::vector<std::string> differences;

private:
    bool Counts(const Json& record, const std::string& key) const {
        if (key == "id" || key == "recordedSwaps" || key == "groupNumberCache" || key == "groupNumber")
            return false;
        if (key == "Queue") return rules.shouldCheckQueue;
        return key != "type" || !rules.areCandiesEquivalent || NameOfKind(record) != "CandyTile";
    }

    static std::string Below(const std::string& place, const std::string& key) {
        return place.empty() ? key : place + ": " + key;
    }
    // Cells are told as people count them.
    std::string Entry(const std::string& place, std::size_t i) const {
        const auto at = static_cast<int>(i);
        const bool isCell = place == "tiles" || place == "spawners";
        const std::string cell = Engine::Format("column {0}, row {1}", at % width + 1, at / width + 1);
        if (isCell) return place == "tiles" ? cell : cell + ": spawner";
        return place + ' ' + std::to_string(at + 1);
    }

    int width;
    LevelHelper::Rules rules;
};

}  // namespace

std::vector<std::string> LevelHelper::Differences(const Level& expected, const Level& found, Rules rules) {
    Comparison comparison(std::max(expected.width, 1), rules);
    comparison.Compare("", WrittenOut(expected).json, WrittenOut(found).json);
    return comparison.differences;
}

}  // namespace Rivoze::Source::Match3
