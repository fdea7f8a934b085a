#include "engine/core/PlainName.h"

#include <unicode/uchar.h>

#include <algorithm>

#include "engine/core/Text.h"

namespace Engine {
namespace {

constexpr std::size_t longestName = 40;
// No language puts more accents on a letter, and laying out thousands takes the game's breath away.
constexpr int mostAccents = 3;

constexpr bool JoinsLetters(char32_t letter) { return letter == 0x200C || letter == 0x200D; }

bool IsShown(char32_t letter) {
    // Signs without a shape may turn the direction of all that follows, or stand for one of our pictures.
    constexpr std::uint32_t without = U_GC_C_MASK | U_GC_ZL_MASK | U_GC_ZP_MASK;
    return JoinsLetters(letter) ||
           (letter != 0xFFFC && !(U_MASK(u_charType(static_cast<UChar32>(letter))) & without));
}

bool IsAccent(char32_t letter) { return U_MASK(u_charType(static_cast<UChar32>(letter))) & U_GC_M_MASK; }

}  // namespace

std::string PlainName(std::string_view name) {
    std::u32string plain;
    int accents = 0;
    const std::u32string letters = ToCodePoints(name);
    for (std::size_t i = 0; i < letters.size() && plain.size() < longestName; ++i) {
        const char32_t letter = letters[i], next = i + 1 < letters.size() ? letters[i + 1] : 0;
        if (!IsShown(letter)) continue;
        // "<3" is no mark, as those begin with a letter.
        if (letter == '<' && next != ' ' && (next < '0' || next > '9')) continue;
        accents = IsAccent(letter) ? accents + 1 : 0;
        if (accents <= mostAccents) plain += letter;
    }
    while (!plain.empty() && JoinsLetters(plain.back())) plain.pop_back();
    return ToUtf8(plain);
}

bool CanBeSeen(std::string_view name) {
    return std::ranges::any_of(ToCodePoints(name), [](char32_t letter) {
        const auto code = static_cast<UChar32>(letter);
        constexpr char32_t brailleBlank = 0x2800;
        return u_isgraph(code) && !u_hasBinaryProperty(code, UCHAR_DEFAULT_IGNORABLE_CODE_POINT) &&
               letter != brailleBlank;
    });
}

}  // namespace Engine
