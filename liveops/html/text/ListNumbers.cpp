#include "liveops/html/text/ListNumbers.h"

#include <algorithm>
#include <array>

#include "engine/core/Text.h"
#include "liveops/html/text/Letters.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

// Units, tens and hundreds; each sign stands for itself, so they only line up.
using Signs = std::array<std::array<std::string_view, 9>, 3>;

// clang-format off
constexpr Signs hebrew{{{"א", "ב", "ג", "ד", "ה", "ו", "ז", "ח", "ט"},
                        {"י", "כ", "ל", "מ", "נ", "ס", "ע", "פ", "צ"},
                        {"ק", "ר", "ש", "ת", "תק", "תר", "תש", "תת", "תתק"}}};
constexpr Signs georgian{{{"ა", "ბ", "გ", "დ", "ე", "ვ", "ზ", "ჱ", "თ"},
                          {"ი", "კ", "ლ", "მ", "ნ", "ჲ", "ო", "პ", "ჟ"},
                          {"რ", "ს", "ტ", "ჳ", "ფ", "ქ", "ღ", "ყ", "შ"}}};
constexpr Signs armenian{{{"Ա", "Բ", "Գ", "Դ", "Ե", "Զ", "Է", "Ը", "Թ"},
                          {"Ժ", "Ի", "Լ", "Խ", "Ծ", "Կ", "Հ", "Ձ", "Ղ"},
                          {"Ճ", "Մ", "Յ", "Ն", "Շ", "Ո", "Չ", "Պ", "Ջ"}}};

// Brackets stand for the line over a sign that makes it a thousand times as much.
constexpr std::array<std::array<std::string_view, 10>, 4> roman{{
    {"", "I", "II", "III", "IV", "V", "VI", "VII", "VIII", "IX"},
    {"", "X", "XX", "XXX", "XL", "L", "LX", "LXX", "LXXX", "XC"},
    {"", "C", "CC", "CCC", "CD", "D", "DC", "DCC", "DCCC", "CM"},
    {"", "M", "MM", "MMM", "M(V)", "(V)", "(V)M", "(V)MM", "(V)MMM", "M(X)"}}};
// clang-format on

constexpr std::u32string_view katakana =
    U"アイウエオカキクケコサシスセソタチツテトナニヌネノハヒフヘホマミムメモヤユヨラリルレロワヰヱヲン";
// Both alphabets have the same syllables in the same order, this far apart.
constexpr char32_t toHiragana = U'ア' - U'あ';
// Without the sigma that only ends words.
constexpr std::u32string_view greek = U"αβγδεζηθικλμνξοπρστυφχψω";
constexpr std::u32string_view latin = U"abcdefghijklmnopqrstuvwxyz";

// Counts a to z, then aa, ab and so on.
std::string InLetters(int number, std::u32string_view alphabet) {
    std::u32string letters;
    for (const int count = static_cast<int>(alphabet.size()); number > 0; number = (number - 1) / count) {
        letters.insert(letters.begin(), alphabet[(number - 1) % count]);
    }
    return Engine::ToUtf8(letters);
}

std::string InSigns(int number, const Signs& signs) {
    std::string text;
    for (const auto& row : signs) {
        if (const int digit = number % 10; digit > 0) text.insert(0, row[digit - 1]);
        number /= 10;
    }
    return text;
}

std::string InRoman(int number) {
    if (number > 9999) return std::to_string(number);
    std::string text;
    for (const auto& row : roman) {
        text.insert(0, row[number % 10]);
        number /= 10;
    }
    return text;
}

std::string InHiragana(int number) {
    std::u32string alphabet(katakana);
    for (char32_t& letter : alphabet) letter -= toHiragana;
    return InLetters(number, alphabet);
}

}  // namespace

std::string ConvertToAlphaNumber(int number, std::string_view style) {
    if (number <= 0) return {};
    const std::string name = ToSmall(style);
    if (name == "lower-greek") return InLetters(number, greek);
    if (name == "lower-roman") return ToSmall(InRoman(number));
    if (name == "upper-roman") return InRoman(number);
    if (name == "armenian") return InSigns(number, armenian);
    if (name == "georgian") return InSigns(number, georgian);
    if (name == "hebrew") return InSigns(number, hebrew);
    if (name.starts_with("hiragana")) return InHiragana(number);
    if (name.starts_with("katakana")) return InLetters(number, katakana);
    const std::string letters = InLetters(number, latin);
    return name == "lower-alpha" || name == "lower-latin" ? letters : Engine::ToUpper(letters);
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
