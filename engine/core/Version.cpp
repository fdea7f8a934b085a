#include "engine/core/Version.h"

#include <charconv>

namespace Engine {

std::optional<std::vector<int>> ParseVersion(std::string_view text) {
    std::vector<int> numbers;
    for (const char* at = text.data(); numbers.size() < 4;) {
        int& number = numbers.emplace_back();
        const auto [end, error] = std::from_chars(at, text.data() + text.size(), number);
        if (error != std::errc() || number < 0) return std::nullopt;
        if (end == text.data() + text.size())
            return numbers.size() > 1 ? std::optional(numbers) : std::nullopt;
        if (*end != '.') return std::nullopt;
        at = end + 1;
    }
    return std::nullopt;
}

}  // namespace Engine
