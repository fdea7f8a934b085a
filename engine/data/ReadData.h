/*
 * Turns values into JSON, choosing the form by static type: an enum, a type with its own WriteTo,
 * one that lists Fields, a date, a float, or else whatever Json takes directly. Members and
 * elements go back through Write, so both settings reach nested values, except below a type's own
 * WriteTo, which is handed nothing but the value.
 */
#pragma once

#include <charconv>
#include <nlohmann/json.hpp>
#include <optional>
#include <string>
#include <vector>

#include "engine/data/DataReader.h"

namespace Engine {

// The way back: members in the order listed, enumerators as names or numbers.
class DataWriter {
public:
    enum class Enums { AsNames, AsNumbers };

    explicit DataWriter(Enums enums = Enums::AsNumbers, MemberNames names = MemberNames::AsListed)
        : enums(enums),
          names(names) {}

    template <class T>
    Json Write(const T& value) const {
        if constexpr (std::is_enum_v<T>) {
            // A value without a name is written as its number even when names are wanted.
            if (enums == Enums::AsNames && !NameOf(value).empty()) return std::string(NameOf(value));
            return static_cast<std::int64_t>(value);
        } else if constexpr (requires { WriteTo(value); }) {
            // Asked before Fields, so a type that has both is written by its own function.
            return WriteTo(value);
        } else if constexpr (HasFields<T>) {
            Json json = Json::object();
            T::Fields().ForEach([&](std::string_view name, auto member) {
                json[names == MemberNames::AsListed ? std::string(name) : ToSnakeCase(name)] =
                    Write(value.*member);
            });
            return json;
        } else if constexpr (std::is_same_v<T, DateTime>) {
            return ToIsoText(value);
        } else if constexpr (std::is_same_v<T, float>) {
            // The shortest text that reads back as the same number: 0.3, not 0.30000001192092896.
            char text[32];
            // to_chars ends its text with no zero, so the returned end has to bound the reading
            // below.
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
        // Starts as an array, so that an empty list becomes [] and not null.
        Json json = Json::array();
        for (const T& element : list) json.push_back(Write(element));
        return json;
    }
    template <class T>
    Json Write(const OrderedMap<std::string, T>& map) const {
        Json json = Json::object();
        // Keys are data, not member names, and stay as they are under either setting.
        for (const auto& [key, element] : map) json[key] = Write(element);
        return json;
    }

private:
    Enums enums;
    MemberNames names;
};

}  // namespace Engine
