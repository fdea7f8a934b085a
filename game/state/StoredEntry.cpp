/*
 * Converts numbers, dates and JSON to text, and reads the first two back into a variable of the
 * caller's, throwing DataError for text that doesn't fit.
 */
#include "game/state/StoredEntry.h"

#include <charconv>

#include "engine/core/DateText.h"

namespace Game {

std::string ToStoredText(std::int64_t number) { return std::to_string(number); }

void FromStoredText(const std::string& text, std::int64_t& number) {
    const char* end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data(), end, number);
    // Text such as "12a" has already set the number to 12 when this throws.
    if (error != std::errc() || stop != end) throw Engine::DataError("a whole number belongs here");
}

std::string ToStoredText(Engine::DateTime date) { return ToStoredText(Engine::ToBinary(date)); }

void FromStoredText(const std::string& text, Engine::DateTime& date) {
    // Reading into a local first leaves the caller's date as it was if either step throws.
    std::int64_t binary = 0;
    FromStoredText(text, binary);
    const std::optional<Engine::DateTime> read = Engine::DateFromBinary(binary);
    if (!read) throw Engine::DataError("there is no such date");
    date = *read;
}

std::string ToStoredText(const Engine::Json& json) {
    // What a player typed may hold half a letter; that is no reason to lose the rest.
    return json.dump(-1, ' ', false, Engine::Json::error_handler_t::replace);
}

}  // namespace Game
