#pragma once

#include <charconv>
#include <cstdint>
#include <functional>
#include <limits>
#include <map>
#include <nlohmann/json.hpp>
#include <optional>
#include <string>
#include <type_traits>
#include <vector>

#include "engine/core/Curve.h"
#include "engine/core/DateText.h"
#include "engine/core/EnumNames.h"
#include "engine/core/Handle.h"
#include "engine/core/Math.h"
#include "engine/core/Name.h"
#include "engine/core/OrderedMap.h"
#include "engine/data/Json.h"
#include "engine/data/Members.h"

namespace Engine {

class SceneObject;

// Data may point at other objects of its template, which may not have been read yet.
class References {
public:
    virtual ~References() = default;
    // Calls back once all objects are there. A path that leads nowhere is a fault in the data.
    virtual void WhenAllStand(const std::string& path, std::function<void(SceneObject&)> use) = 0;
};

// Fills values from data. Records list their members (see Members.h); those that the data leaves out keep
// what they hold. Numbers must fit, enumerators may stand as names or numbers. Throws DataError.
//
// Other kinds of value join in with a function `void ReadFrom(const Json&, Kind&)` beside them.
class DataReader {
public:
    enum class UnknownMembers { Ignored, Refused };

    explicit DataReader(UnknownMembers unknown = UnknownMembers::Ignored, References* references = nullptr)
        : unknown(unknown),
          references(references) {}

    void Read(const Json& json, bool& value) const;
    void Read(const Json& json, float& value) const;
    void Read(const Json& json, double& value) const;
    void Read(const Json& json, std::string& value) const;
    void Read(const Json& json, Name& value) const;
    void Read(const Json& json, Json& value) const { value = json; }
    // "2026-01-05T09:00:00Z"
    void Read(const Json& json, DateTime& value) const;
    // [x, y], or [x, y, z]; a single number stands for all axes.
    void Read(const Json& json, Vec2& value) const;
    void Read(const Json& json, Vec3& value) const;
    // [x, y, width, height]
    void Read(const Json& json, Rect& value) const;
    // "#RRGGBB" or "#RRGGBBAA"
    void Read(const Json& json, Color& value) const;
    // A number; or keys [time, value] joined by straight lines. [time, value, "OutBack"] is reached with that
    // easing, and [time, value, slope in, slope out] on a curve.
    void Read(const Json& json, Curve& value) const;
    // [[time, colour], ...]
    void Read(const Json& json, Gradient& value) const;
    // As a curve; or {"between": [one, other]} of either kind; or {"curve": ..., "times": factor}.
    void Read(const Json& json, MinMaxCurve& value) const;
    // A colour, a gradient, or {"between": [one, other]}; {"anyOf": gradient} picks one of its colours.
    void Read(const Json& json, MinMaxColor& value) const;

    template <class T>
    void Read(const Json& json, std::optional<T>& value) const {
        if (json.is_null()) return value.reset();
        Read(json, value.emplace());
    }

    template <class T>
    void Read(const Json& json, std::vector<T>& list) const {
        Expect(json.is_array(), "a list belongs here");
        // Sized first: what points elsewhere is filled in later, in its place.
        list.assign(json.size(), T{});
        for (std::size_t i = 0; i < json.size(); ++i) {
            Within('[' + std::to_string(i) + ']', [&] {
                if constexpr (std::is_same_v<T, bool>) {
                    bool value = false;
                    Read(json[i], value);
                    list[i] = value;
                } else {
                    Read(json[i], list[i]);
                }
            });
        }
    }

    // The path to an object, or to the object that has the component wanted.
    template <class T>
    void Read(const Json& json, Handle<T>& handle) const {
        Expect(json.is_string() && references, "nothing can be pointed at here");
        references->WhenAllStand(json.get<std::string>(), [&handle](auto& target) {
            if constexpr (std::is_same_v<T, SceneObject>) {
                handle = target;
            } else {
                handle = target.template Get<T>();
                Expect(static_cast<bool>(handle), "the object pointed at lacks the component");
            }
        });
    }

    template <class T>
    void Read(const Json& json, OrderedMap<std::string, T>& map) const {
        Expect(json.is_object(), "an object belongs here");
        map.Clear();
        for (const auto& [key, element] : json.items()) Within(key, [&] { Read(element, map.Add(key)); });
    }

    template <class T>
    void Read(const Json& json, T& value) const {
        if constexpr (std::is_enum_v<T>) {
            ReadEnum(json, value);
        } else if constexpr (std::is_integral_v<T>) {
            const std::int64_t number = ReadInteger(json);
            Expect(std::in_range<T>(number), "this number does not fit");
            value = static_cast<T>(number);
        } else if constexpr (requires { ReadFrom(json, value, references); }) {
            ReadFrom(json, value, references);
        } else if constexpr (requires { ReadFrom(json, value); }) {
            ReadFrom(json, value);
        } else {
            static_assert(HasFields<T>, "Give this kind of value `Fields()` or a function `ReadFrom`");
            ReadFields(json, value);
        }
    }

    // One member at a time, so that it can be told apart which one was at fault.
    template <class T>
    void ReadFields(const Json& json, T& record) const {
        Expect(json.is_object(), "an object belongs here");
        for (const auto& [key, element] : json.items()) {
            bool known = false;
            T::Fields().ForEach([&](std::string_view name, auto member) {
                if (known || name != key) return;
                known = true;
                Within(key, [&] { Read(element, record.*member); });
            });
            if (!known && unknown == UnknownMembers::Refused)
                throw DataError("nothing of this name exists", key);
        }
    }

    template <class Action>
    static void Within(const std::string& place, Action action) {
        try {
            action();
        } catch (const DataError& error) {
            throw error.Within(place);
        }
    }
    static void Expect(bool condition, const char* problem) {
        if (!condition) throw DataError(problem);
    }

private:
    static std::int64_t ReadInteger(const Json& json);

    template <class E>
    static void ReadEnum(const Json& json, E& value) {
        if (json.is_string()) {
            const auto named = ValueNamed<E>(json.get_ref<const std::string&>());
            if (!named) throw DataError("no such choice: " + json.dump());
            value = *named;
        } else {
            value = static_cast<E>(ReadInteger(json));
        }
    }

    UnknownMembers unknown;
    References* references;
};

template <class T>
T ReadAs(const Json& json, DataReader reader = DataReader()) {
    T value{};
    reader.Read(json, value);
    return value;
}

// The way back: members in the order listed, enumerators as names or numbers.
class DataWriter {
public:
    enum class Enums { AsNames, AsNumbers };

    explicit DataWriter(Enums enums = Enums::AsNumbers) : enums(enums) {}

    template <class T>
    Json Write(const T& value) const {
        if constexpr (std::is_enum_v<T>) {
            if (enums == Enums::AsNames && !NameOf(value).empty()) return std::string(NameOf(value));
            return static_cast<std::int64_t>(value);
        } else if constexpr (requires { WriteTo(value); }) {
            return WriteTo(value);
        } else if constexpr (HasFields<T>) {
            Json json = Json::object();
            T::Fields().ForEach(
                [&](std::string_view name, auto member) { json[std::string(name)] = Write(value.*member); });
            return json;
        } else if constexpr (std::is_same_v<T, DateTime>) {
            return ToIsoText(value);
        } else if constexpr (std::is_same_v<T, float>) {
            // The shortest text that reads back as the same number: 0.3, not 0.30000001192092896.
            char text[32];
            const auto end = std::to_chars(text, text + sizeof(text), value).ptr;
            double shortest = 0;
            std::from_chars(text, end, shortest);
            return shortest;
        } else {
            return value;
        }
    }
    template <class T>
    Json Write(const std::optional<T>& value) const {
        return value ? Write(*value) : Json();
    }
    template <class T>
    Json Write(const std::vector<T>& list) const {
        Json json = Json::array();
        for (const T& element : list) json.push_back(Write(element));
        return json;
    }
    template <class T>
    Json Write(const OrderedMap<std::string, T>& map) const {
        Json json = Json::object();
        for (const auto& [key, element] : map) json[key] = Write(element);
        return json;
    }

private:
    Enums enums;
};

}  // namespace Engine
