#include "engine/core/Format.h"

#include <charconv>
#include <cstdlib>

#include "engine/core/Text.h"

namespace Engine {
namespace {

// Texts come from outside: a slip mustn't fill the memory with blanks.
constexpr int widest = 1000;

// "index[,width][:format]"
std::string Fill(std::string_view placeholder, std::span<const FormatArgument> arguments,
                 std::string_view language) {
    const auto fail = [&](const char* problem) {
        return FormatError(std::string(problem) + " {" + std::string(placeholder) + '}');
    };
    std::string_view place = placeholder, format;
    if (const std::size_t colon = place.find(':'); colon != place.npos) {
        format = place.substr(colon + 1);
        place = place.substr(0, colon);
    }
    const char* end = place.data() + place.size();
    const auto skipBlanks = [end](const char* from) {
        while (from != end && *from == ' ') ++from;
        return from;
    };
    std::size_t index = 0;
    int width = 0;
    std::from_chars_result read = std::from_chars(place.data(), end, index);
    const char* next = skipBlanks(read.ptr);
    if (read.ec == std::errc() && next != end && *next == ',') {
        read = std::from_chars(skipBlanks(next + 1), end, width);
        next = skipBlanks(read.ptr);
    }
    if (read.ec != std::errc() || next != end || std::abs(width) > widest) throw fail("Not a placeholder:");
    if (index >= arguments.size()) throw fail("Nothing was given for");

    std::string text = arguments[index].Text(format, language);
    const int missing = std::abs(width) - static_cast<int>(CountCodePoints(text));
    if (missing > 0) text.insert(width > 0 ? 0 : text.size(), missing, ' ');
    return text;
}

}  // namespace

std::string FormatList(std::string_view pattern, std::span<const FormatArgument> arguments,
                       std::string_view language) {
    std::string text;
    while (true) {
        const std::size_t brace = pattern.find_first_of("{}");
        text += pattern.substr(0, brace);
        if (brace == pattern.npos) return text;
        pattern.remove_prefix(brace);
        if (pattern.size() > 1 && pattern[0] == pattern[1]) {
            text += pattern[0];
            pattern.remove_prefix(2);
            continue;
        }
        const std::size_t end = pattern.find('}', 1);
        if (pattern[0] == '}' || end == pattern.npos)
            throw FormatError("A lone brace in a text to be filled in");
        text += Fill(pattern.substr(1, end - 1), arguments, language);
        pattern.remove_prefix(end + 1);
    }
}

}  // namespace Engine
