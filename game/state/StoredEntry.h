#pragma once

#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <variant>

#include "engine/core/DateTime.h"
#include "engine/core/Journal.h"
#include "engine/data/Json.h"
#include "engine/storage/PreferenceStore.h"

namespace Game {

// How a value stands in the preference store as a text, where the store has no type for it. Records and lists
// get theirs from StoredRecord.h. Reading throws Engine::DataError.
template <class T>
struct StoredText;

template <>
struct StoredText<std::int64_t> {
    static std::string Write(std::int64_t number);
    static std::int64_t Read(const std::string& text);
};
template <>
struct StoredText<Engine::DateTime> {
    static std::string Write(Engine::DateTime date);
    static Engine::DateTime Read(const std::string& text);
};

// One value of the game in the preference store: its key, and the form in which it stands there.
template <class T>
class StoredEntry {
public:
    explicit StoredEntry(std::string key) : key(std::move(key)) {}

    const std::string& Key() const { return key; }

    // None where nothing is stored, or nothing that makes sense.
    std::optional<T> Read() const {
        const Engine::Preference* entry = Store().Find(key);
        if (!entry) return std::nullopt;
        if constexpr (std::same_as<T, bool>) {
            if (const auto* number = std::get_if<std::int32_t>(entry)) return *number == 1;
        } else if constexpr (isOwnType) {
            if (const T* value = std::get_if<T>(entry)) return *value;
        } else if (const auto* text = std::get_if<std::string>(entry)) {
            try {
                return StoredText<T>::Read(*text);
            } catch (const Engine::DataError& error) {
                Engine::LogError("The stored value '" + key + "' is lost: " + error.what());
            }
        }
        return std::nullopt;
    }

    void Write(const T& value) const {
        if constexpr (std::same_as<T, bool>) {
            Store().Set(key, value ? 1 : 0);
        } else if constexpr (isOwnType) {
            Store().Set(key, value);
        } else {
            Store().Set(key, StoredText<T>::Write(value));
        }
    }

    void Delete() const { Store().Delete(key); }

private:
    static constexpr bool isOwnType =
        std::same_as<T, std::int32_t> || std::same_as<T, float> || std::same_as<T, std::string>;

    static Engine::PreferenceStore& Store() { return Engine::PreferenceStore::Current(); }

    std::string key;
};

}  // namespace Game
