#pragma once

#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "engine/core/DateTime.h"
#include "engine/core/Journal.h"
#include "engine/data/ReadData.h"
#include "engine/storage/PreferenceStore.h"

namespace Game {

// Values that the preference store has no type for stand in it as texts. Reading throws
// Engine::DataError.
std::string ToStoredText(std::int64_t number);
std::string ToStoredText(Engine::DateTime date);
void FromStoredText(const std::string& text, std::int64_t& number);
void FromStoredText(const std::string& text, Engine::DateTime& date);

std::string ToStoredText(const Engine::Json& json);

// Records, with enumerators as numbers.
template <class T>
std::string ToStoredText(const T& record) {
    return ToStoredText(Engine::DataWriter().Write(record));
}
// Lists have them by name, so that a new one may come between the old.
template <class T>
std::string ToStoredText(const std::vector<T>& list) {
    return ToStoredText(Engine::DataWriter(Engine::DataWriter::Enums::AsNames).Write(list));
}
template <class T>
void FromStoredText(const std::string& text, T& value) {
    Engine::DataReader().Read(Engine::ParseJson(text), value);
}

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
                T value{};
                FromStoredText(*text, value);
                return value;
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
            Store().Set(key, ToStoredText(value));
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
