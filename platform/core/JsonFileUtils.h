#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/core/JsonText.h"

namespace Vuderaz::Platform {

// Records that somebody put into the game wrapped up in Base64, so that nobody changes them in passing. What
// is damaged is one line in the log, and none.
struct JsonFileUtils {
    // From a file of the player's own, else, or when that is damaged, from one among the game's content.
    template <class T>
    static std::optional<T> TryLoadFromAllSources(const std::string& filename) {
        for (const std::string& encoded : Find(filename)) {
            if (std::optional<T> record = TryDeserializeEncodedJson<T>(encoded)) return record;
        }
        return std::nullopt;
    }

    template <class T>
    static std::optional<T> TryDeserializeEncodedJson(std::string_view encoded) {
        const Engine::Result<std::string> json = Unwrap(encoded);
        Engine::Result<T> record = json ? FromJson<T>(*json) : Engine::Result<T>(json.error());
        if (record) return std::move(record).value();
        LogFault(record.error());
        return std::nullopt;
    }

private:
    // Throws std::invalid_argument without a name, or for one that leads elsewhere.
    static std::vector<std::string> Find(const std::string& filename);
    static Engine::Result<std::string> Unwrap(std::string_view encoded);
    static void LogFault(const Engine::Exception& fault);
};

}  // namespace Vuderaz::Platform
