/*
 * Turns 64-bit numbers and dates into decimal text and back. A date is stored as its binary
 * number, so its reader goes through the one for numbers and may throw for either reason.
 */
#include "game/state/Stored.h"

#include <charconv>

#include "engine/core/DateText.h"

namespace Game {

std::string StoredText<std::int64_t>::Write(std::int64_t number) { return std::to_string(number); }

std::int64_t StoredText<std::int64_t>::Read(const std::string& text) {
    std::int64_t number = 0;
    const char* end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data(), end, number);
    // "12" passes; "12a", an empty text and a number beyond 64 bits throw.
    if (error != std::errc() || stop != end) throw Engine::DataError("a whole number belongs here");
    return number;
}

std::string StoredText<Engine::DateTime>::Write(Engine::DateTime date) {
    return std::to_string(Engine::ToBinary(date));
}

Engine::DateTime StoredText<Engine::DateTime>::Read(const std::string& text) {
    const std::optional<Engine::DateTime> date = Engine::DateFromBinary(StoredText<std::int64_t>::Read(text));
    if (!date) throw Engine::DataError("there is no such date");
    return *date;
}

}  // namespace Game
