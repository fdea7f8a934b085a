#include "rules/Tables.h"

#include "engine/storage/Content.h"

namespace Rules {

using Engine::Json;

void ExpectAtLeast(int least, int value, const char* name) {
    if (value < least) throw Engine::DataError("must be at least " + std::to_string(least), name);
}

Json ReadContent(const std::string& file) {
    const auto text = Engine::Content::Current().Text(file);
    if (!text) throw Engine::DataError("this file is missing");
    return Engine::ParseJson(*text);
}

void ExpectWhole(const Json& table, const Json& whole) {
    if (whole.is_object()) {
        for (const auto& [key, value] : whole.items()) {
            if (!table.contains(key)) throw Engine::DataError("is left out", key);
            DataReader::Within(key, [&] { ExpectWhole(table[key], value); });
        }
    }
    if (whole.is_array()) {
        for (std::size_t i = 0; i < whole.size(); ++i)
            DataReader::Within('[' + std::to_string(i) + ']', [&] { ExpectWhole(table[i], whole[i]); });
    }
}

}  // namespace Rules
