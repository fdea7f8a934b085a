#pragma once

#include <string>
#include <string_view>

namespace Vuderaz::Platform {

// Whether every machine takes a letter as it is: those without accents, digits, and the signs given.
constexpr bool IsPlainLetter(char letter, std::string_view signs) {
    return (letter >= 'a' && letter <= 'z') || (letter >= 'A' && letter <= 'Z') ||
           (letter >= '0' && letter <= '9') || signs.find(letter) != signs.npos;
}

// In small letters, with _ for all that isn't plain: how collectors of metrics want names.
inline std::string Sanitize(std::string_view text, std::string_view signs) {
    std::string clean(text);
    for (char& letter : clean) {
        if (!IsPlainLetter(letter, signs)) letter = '_';
        if (letter >= 'A' && letter <= 'Z') letter += 'a' - 'A';
    }
    return clean;
}

}  // namespace Vuderaz::Platform
