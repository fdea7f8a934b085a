/*
 * Turns a level into JSON and back, field by field, using the Fields() lists of its records and an
 * overload for each form of member. Tiles, elements and lists of elements may be shared between
 * cells: the reader keeps them in a table under their "$id", so that a "$ref" yields the same
 * object. It reads in one pass, so an "$id" has to be read before a "$ref" to it. The writer walks
 * the level twice with the same code, first to count, then to write. Ids and counts stay in the
 * reader or writer, so each serves one level.
 */
#include "game/match3/level/LevelJson.h"

#include <map>
#include <set>
#include <typeinfo>
#include <variant>

#include "engine/data/ReadData.h"
#include "game/match3/level/SpecialBlockType.h"

namespace Rivoze::Source::Match3 {
namespace {

using Engine::DataError;
using Engine::DataReader;
using Engine::Json;

// Reader and writer both build a kind's tag from this, so a change here makes the tags in existing
// files unknown.
const std::string typePrefix = "Rivoze.Source.Match3.";

// What may stand in a list of a kind. The first is the kind itself and needs no tag, unless it can't be made.
template <class... Kinds>
struct OneOf {
    static void ForEach(auto visit) { (visit(std::type_identity<Kinds>()), ...); }
};

// Left undefined for other types, which is what makes `HasKinds` false for them. A derived kind
// missing from its list is refused by the reader, and the writer leaves out its fields.
template <class Base>
struct KindsOf;
template <>
struct KindsOf<LevelTile> : OneOf<LevelTile, LevelTileWithHealth, CandyTile, PowerupTile, SpecialBlockTile,
                                  SpecialBlockTileMulti, ConfettiMachineTileMulti, JellyfishTileMulti,
                                  MovingGoalLevelTile, HoleTile, EmptyTile, FloorTile> {};
template <>
struct KindsOf<LevelElement> : OneOf<LevelElement, LevelElementMulti, LevelGiftWrap> {};
// `Goal` isn't in its own list, so a goal without a "$type" matches nothing and is refused.
template <>
struct KindsOf<Goal> : OneOf<CollectCandyGoal, CollectElementGoal, CollectSpecialBlockGoal, CollectMovingGoal,
                             ReachScoreGoal, DestroyAllChocolateGoal> {};

template <class T>
concept HasKinds = requires {
    KindsOf<T>();
};

class LevelReader {
public:
    template <class T>
    void Read(const Json& json, T& value) {
        if constexpr (Engine::HasFields<T>) {
            ReadRecord(json, value);
        } else {
            DataReader().Read(json, value);
            if constexpr (std::is_enum_v<T>) {
                // A value that has no name in its enum stops here instead of getting into the
                // level.
                if (Engine::NameOf(value).empty()) throw DataError("no such choice: " + json.dump());
            }
        }
    }

    void Read(const Json& json, Engine::Vec3& point) {
        DataReader::Expect(json.is_object(), "a point belongs here: {x, y, z}");
        for (const auto& [axis, place] : {std::pair("x", &Engine::Vec3::x), std::pair("y", &Engine::Vec3::y),
                                          std::pair("z", &Engine::Vec3::z)}) {
            if (json.contains(axis)) DataReader().Read(json[axis], point.*place);
        }
    }

    template <class T>
    void Read(const Json& json, std::optional<T>& value) {
        if (json.is_null()) return value.reset();
        Read(json, value.emplace());
    }

    template <class T>
    void Read(const Json& json, std::vector<T>& list) {
        DataReader::Expect(json.is_array(), "a list belongs here");
        list.clear();
        // In a list of pointers a null entry stays as an empty pointer, so position i in the file
        // is position i in the list. Lists with one entry for each cell depend on that.
        for (std::size_t i = 0; i < json.size(); ++i) {
            DataReader::Within('[' + std::to_string(i) + ']', [&] {
                T element{};
                Read(json[i], element);
                list.push_back(std::move(element));
            });
        }
    }

    // By names, or as a list of {"Key": ..., "Value": ...}.
    void Read(const Json& json, Engine::OrderedMap<BoosterType, bool>& map) {
        map.Clear();
        const auto add = [&](const Json& key, const Json& value) {
            map.Set(Engine::ReadAs<BoosterType>(key), Engine::ReadAs<bool>(value));
        };
        if (json.is_array()) {
            for (const Json& entry : json) {
                DataReader::Expect(entry.is_object() && entry.contains("Key") && entry.contains("Value"),
                                   "a \"Key\" and a \"Value\" belong here");
                add(entry["Key"], entry["Value"]);
            }
            return;
        }
        DataReader::Expect(json.is_object(), "an object belongs here");
        for (const auto& [key, value] : json.items()) add(key, value);
    }

    // A list that cells share stands in full once, as {"$id": ..., "$content": [...]}.
    void Read(const Json& json, std::shared_ptr<ElementList>& list) {
        if (json.is_null() || FindShared(json, list)) return;
        list = std::make_shared<ElementList>();
        const bool isShared = json.is_object() && json.contains("$content");
        Read(isShared ? json["$content"] : json, *list);
        // Entered only once its content is read, so a list can't refer to itself by its own id.
        if (isShared) Share(json, list);
    }

    template <HasKinds Base>
    void Read(const Json& json, std::shared_ptr<Base>& record) {
        record = nullptr;
        if (json.is_null() || FindShared(json, record)) return;
        DataReader::Expect(json.is_object(), "a record belongs here");
        const std::string type = json.contains("$type") ? Engine::ReadAs<std::string>(json["$type"]) : "";
        // Without a tag only `Base` itself matches, so an untagged tile becomes a plain LevelTile.
        // ReadRecord gets the derived type and so goes by the Fields() of that type.
        KindsOf<Base>::ForEach([&]<class Kind>(std::type_identity<Kind>) {
            const bool isWanted = type.empty()
                                      ? std::is_same_v<Kind, Base>
                                      : type == typePrefix + std::string(Engine::Detail::SpelledType<Kind>());
            if (!isWanted || record) return;
            auto made = std::make_shared<Kind>();
            ReadRecord(json, *made);
            record = std::move(made);
        });
        if (!record)
            throw DataError(type.empty() ? "a record here needs a \"$type\"" : "no such kind: " + type);
        // Goals are not shared: the `Shared` variant has no place for them, and a "$ref" where a
        // goal belongs is refused.
        if constexpr (!std::is_same_v<Base, Goal>) Share(json, record);
    }

private:
    using Shared =
        std::variant<std::shared_ptr<LevelTile>, std::shared_ptr<LevelElement>, std::shared_ptr<ElementList>>;

    // Keys that nobody knows are passed over: newer tools may write more.
    template <class T>
    void ReadRecord(const Json& json, T& record) {
        DataReader::Expect(json.is_object(), "a record belongs here");
        for (const auto& [key, value] : json.items()) {
            // A field whose key is missing keeps the value its record was made with.
            T::Fields().ForEach([&, &key = key, &value = value](std::string_view name, auto member) {
                if (name == key) DataReader::Within(key, [&] { Read(value, record.*member); });
            });
        }
    }

    template <class T>
    bool FindShared(const Json& json, std::shared_ptr<T>& record) {
        if (!json.is_object() || !json.contains("$ref")) return false;
        if constexpr (!std::is_same_v<T, Goal>) {
            const auto known = shared.find(Engine::ReadAs<std::string>(json["$ref"]));
            // Null as well when the id belongs to another type, so a tile's id in the place of a
            // list is an error.
            const auto* same =
                known == shared.end() ? nullptr : std::get_if<std::shared_ptr<T>>(&known->second);
            if (same) {
                record = *same;
                return true;
            }
        }
        throw DataError("this \"$ref\" names nothing that fits here");
    }

    template <class T>
    void Share(const Json& json, const std::shared_ptr<T>& record) {
        // Stored under the base type, whatever kind was made, because FindShared asks the variant
        // for exactly that pointer type. An id used again replaces the earlier object for
        // references that follow.
        if (json.contains("$id")) shared[Engine::ReadAs<std::string>(json["$id"])] = record;
    }

    std::map<std::string, Shared> shared;
};

class LevelWriter {
public:
    // Once through to see what stands in several places, once more to write it.
    Json WriteLevel(const Level& level) {
        WriteRecord(level);
        for (const void* record : met) {
            // Numbered in the order of first meeting and not by address, so a level gets the same
            // ids each time. Of objects met 1, 3 and 2 times, the second gets "1" and the third
            // "2".
            if (places[record] > 1) ids[record] = std::to_string(ids.size() + 1);
        }
        isCounting = false;
        return WriteRecord(level);
    }

private:
    template <class T>
    Json Write(const T& value) {
        if constexpr (Engine::HasFields<T>) {
            return WriteRecord(value);
        } else {
            return Engine::DataWriter(Engine::DataWriter::Enums::AsNames).Write(value);
        }
    }
    Json Write(const Engine::Vec3& point) {
        return {{"x", Write(point.x)}, {"y", Write(point.y)}, {"z", Write(point.z)}};
    }
    template <class T>
    Json Write(const std::optional<T>& value) {
        return value ? Write(*value) : Json();
    }
    template <class T>
    Json Write(const std::vector<T>& list) {
        Json json = Json::array();
        for (const T& element : list) json.push_back(Write(element));
        return json;
    }
    Json Write(const Engine::OrderedMap<BoosterType, bool>& map) {
        Json json = Json::object();
        for (const auto& [booster, allowed] : map) json[std::string(Engine::NameOf(booster))] = allowed;
        return json;
    }

    Json Write(const std::shared_ptr<ElementList>& list) {
        if (!list) return Json();
        // IsKnown counts or marks the object as it answers, so it must be called just once for
        // each place and pass.
        if (Json reference; IsKnown(list.get(), reference)) return reference;
        Json content = Write(*list);
        if (!ids.contains(list.get())) return content;
        return {{"$id", ids[list.get()]}, {"$content", std::move(content)}};
    }

    template <HasKinds Base>
    Json Write(const std::shared_ptr<Base>& record) {
        if (!record) return Json();
        if (Json reference; IsKnown(record.get(), reference)) return reference;
        Json json = Json::object();
        if (ids.contains(record.get())) json["$id"] = ids[record.get()];
        KindsOf<Base>::ForEach([&]<class Kind>(std::type_identity<Kind>) {
            // The exact type is compared, since a dynamic_cast would also let a
            // SpecialBlockTileMulti pass as a SpecialBlockTile.
            if (typeid(*record) != typeid(Kind)) return;
            if (!std::is_same_v<Kind, Base>) {
                json["$type"] = typePrefix + std::string(Engine::Detail::SpelledType<Kind>());
            }
            json.update(WriteRecord(static_cast<const Kind&>(*record)));
        });
        return json;
    }

    template <class T>
    Json WriteRecord(const T& record) {
        Json json = Json::object();
        T::Fields().ForEach([&](std::string_view name, auto member) {
            json[std::string(name)] = Write(record.*member);
            // Kept empty in files, where older tools look for it.
            if constexpr (std::is_same_v<T, LevelSpawner>) {
                if (name == "y") json["lastTileSpawned"] = nullptr;
            }
        });
        return json;
    }

    // While counting, true on a second meeting keeps the caller from going inside again, so the
    // content of a shared object is counted once, just as it will be written once. A list shared
    // by two tiles counts 2, an element found only in it 1. While writing, the id for the "$ref"
    // exists because both passes take the same path.
    bool IsKnown(const void* record, Json& reference) {
        if (isCounting) {
            if (places[record]++ == 0) {
                met.push_back(record);
                return false;
            }
            return true;
        }
        if (written.insert(record).second) return false;
        reference = {{"$ref", ids[record]}};
        return true;
    }

    bool isCounting = true;
    std::map<const void*, int> places;
    std::vector<const void*> met;
    std::map<const void*, std::string> ids;
    std::set<const void*> written;
};

}  // namespace

// Checks only that the JSON fits the types; sizes, indices and colours are the business of
// CheckShape.
std::shared_ptr<Level> LevelFromJson(const Json& json) {
    auto level = std::make_shared<Level>();
    LevelReader().Read(json, *level);
    return level;
}

Json LevelToJson(const Level& level) { return LevelWriter().WriteLevel(level); }

}  // namespace Rivoze::Source::Match3
