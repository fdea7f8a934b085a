/*
 * Renames the members of parsed JSON to the spelling in a record's Fields, before the record is
 * read from it. The type_identity argument carries no data and only picks the overload: records,
 * optionals, lists and maps each pass the work on to what they hold, and other types stay as they
 * are.
 */
#pragma once

#include <nlohmann/json.hpp>
#include <optional>
#include <string>
#include <type_traits>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "engine/core/Text.h"
#include "engine/data/Json.h"
#include "engine/data/Members.h"

namespace Vuderaz::Platform::Configuration {

// Gives the members of a JSON object the names that a record lists, whatever letters in them are capital:
// people write configurations by hand.
struct ListedNames {
    template <class T>
    static void Give(Engine::Json& json, std::type_identity<T>) {
        if constexpr (Engine::HasFields<T>) {
            if (!json.is_object()) return;
            Engine::Json renamed = Engine::Json::object();
            for (auto& member : json.items()) {
                std::string name = member.key();
                T::Fields().ForEach([&](std::string_view listed, auto field) {
                    if (Engine::ToLower(listed) != Engine::ToLower(member.key())) return;
                    // For a listed "maxLevel", a member "MAXLEVEL" is renamed. One that matches
                    // nothing keeps its own name.
                    name = listed;
                    using Field = std::remove_cvref_t<decltype(std::declval<T&>().*field)>;
                    Give(member.value(), std::type_identity<Field>());
                });
                // Keys can't be changed in place, so the members move into a new object. If two
                // end up with the same name, the later one stays.
                renamed[name] = std::move(member.value());
            }
            json = std::move(renamed);
        }
    }
    template <class T>
    static void Give(Engine::Json& json, std::type_identity<std::optional<T>>) {
        Give(json, std::type_identity<T>());
    }
    template <class T>
    static void Give(Engine::Json& json, std::type_identity<std::vector<T>>) {
        if (!json.is_array()) return;
        for (Engine::Json& element : json) Give(element, std::type_identity<T>());
    }
    template <class T>
    static void Give(Engine::Json& json, std::type_identity<Engine::OrderedMap<std::string, T>>) {
        // The keys of a map are data and keep their letters. Only the values are gone through.
        if (!json.is_object()) return;
        for (Engine::Json& element : json) Give(element, std::type_identity<T>());
    }
};

}  // namespace Vuderaz::Platform::Configuration
