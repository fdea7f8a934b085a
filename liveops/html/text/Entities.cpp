/*
 * Turns the character references of markup into UTF-8 letters, and writes the four letters that
 * markup keeps for itself back as references. Decoding goes from one & to the next, copies what
 * lies between as it stands, and lets one of two readers, for numbers or for names, move the
 * position behind what it read. Both readers leave the position alone when they fail, so a lone &
 * passes through as text. The end of a reference is found with the same readers, so it agrees with
 * what decoding consumes.
 */
#include "liveops/html/text/Entities.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <optional>
#include <utility>

#include "engine/core/Text.h"
#include "liveops/html/text/Letters.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

using Named = std::pair<std::string_view, char16_t>;

// In the order of their names, which tell capitals apart. A blank that no line breaks at is written as any
// other: words are cut out before their letters are decoded.
// clang-format off
constexpr std::array<Named, 227> letters{{
    {"AElig", 0xC6}, {"Aacute", 0xC1}, {"Acirc", 0xC2}, {"Agrave", 0xC0}, {"Alpha", 0x391}, {"Aring", 0xC5},
    {"Atilde", 0xC3}, {"Auml", 0xC4}, {"Beta", 0x392}, {"Ccedil", 0xC7}, {"Chi", 0x3A7}, {"Dagger", 0x2021},
    {"Delta", 0x394}, {"ETH", 0xD0}, {"Eacute", 0xC9}, {"Ecirc", 0xCA}, {"Egrave", 0xC8}, {"Eta", 0x397},
    {"Euml", 0xCB}, {"Gamma", 0x393}, {"Iacute", 0xCD}, {"Icirc", 0xCE}, {"Igrave", 0xCC}, {"Iota", 0x399},
    {"Iuml", 0xCF}, {"Kappa", 0x39A}, {"Lambda", 0x39B}, {"Mu", 0x39C}, {"Ntilde", 0xD1}, {"Nu", 0x39D},
    {"OElig", 0x152}, {"Oacute", 0xD3}, {"Ocirc", 0xD4}, {"Ograve", 0xD2}, {"Omega", 0x3A9},
    {"Oslash", 0xD8}, {"Otilde", 0xD5}, {"Ouml", 0xD6}, {"Phi", 0x3A6}, {"Pi", 0x3A0}, {"Prime", 0x2033},
    {"Psi", 0x3A8}, {"Rho", 0x3A1}, {"Scaron", 0x160}, {"Sigma", 0x3A3}, {"THORN", 0xDE}, {"Tau", 0x3A4},
    {"Theta", 0x398}, {"Uacute", 0xDA}, {"Ucirc", 0xDB}, {"Ugrave", 0xD9}, {"Uuml", 0xDC}, {"Xi", 0x39E},
    {"Yacute", 0xDD}, {"Yuml", 0x178}, {"Zeta", 0x396}, {"aacute", 0xE1}, {"acirc", 0xE2}, {"acute", 0xB4},
    {"aelig", 0xE6}, {"agrave", 0xE0}, {"alpha", 0x3B1}, {"amp", 0x26}, {"and", 0x2227}, {"ang", 0x2220},
    {"apos", 0x27}, {"aring", 0xE5}, {"asymp", 0x2248}, {"atilde", 0xE3}, {"auml", 0xE4}, {"bdquo", 0x201E},
    {"beta", 0x3B2}, {"brvbar", 0xA6}, {"bull", 0x2022}, {"cap", 0x2229}, {"ccedil", 0xE7}, {"cedil", 0xB8},
    {"cent", 0xA2}, {"chi", 0x3C7}, {"circ", 0x2C6}, {"clubs", 0x2663}, {"cong", 0x2245}, {"copy", 0xA9},
    {"crarr", 0x21B5}, {"cup", 0x222A}, {"curren", 0xA4}, {"dagger", 0x2020}, {"darr", 0x2193},
    {"deg", 0xB0}, {"delta", 0x3B4}, {"diams", 0x2666}, {"divide", 0xF7}, {"eacute", 0xE9}, {"ecirc", 0xEA},
    {"egrave", 0xE8}, {"empty", 0x2205}, {"equiv", 0x2261}, {"eta", 0x3B7}, {"eth", 0xF0}, {"euml", 0xEB},
    {"euro", 0x20AC}, {"exist", 0x2203}, {"fnof", 0x192}, {"forall", 0x2200}, {"frac12", 0xBD},
    {"frac14", 0xBC}, {"frac34", 0xBE}, {"gamma", 0x3B3}, {"ge", 0x2265}, {"gt", 0x3E}, {"harr", 0x2194},
    {"hearts", 0x2665}, {"hellip", 0x2026}, {"iacute", 0xED}, {"icirc", 0xEE}, {"iexcl", 0xA1},
    {"igrave", 0xEC}, {"infin", 0x221E}, {"int", 0x222B}, {"iota", 0x3B9}, {"iquest", 0xBF},
    {"isin", 0x2208}, {"iuml", 0xEF}, {"kappa", 0x3BA}, {"lambda", 0x3BB}, {"laquo", 0xAB},
    {"larr", 0x2190}, {"lceil", 0x2308}, {"ldquo", 0x201C}, {"le", 0x2264}, {"lfloor", 0x230A},
    {"lowast", 0x2217}, {"loz", 0x25CA}, {"lsaquo", 0x2039}, {"lsquo", 0x2018}, {"lt", 0x3C},
    {"macr", 0xAF}, {"mdash", 0x2014}, {"micro", 0xB5}, {"middot", 0xB7}, {"minus", 0x2212}, {"mu", 0x3BC},
    {"nabla", 0x2207}, {"nbsp", 0x20}, {"ndash", 0x2013}, {"ne", 0x2260}, {"ni", 0x220B}, {"not", 0xAC},
    {"notin", 0x2209}, {"nsub", 0x2284}, {"ntilde", 0xF1}, {"nu", 0x3BD}, {"oacute", 0xF3}, {"ocirc", 0xF4},
    {"oelig", 0x153}, {"ograve", 0xF2}, {"oline", 0x203E}, {"omega", 0x3C9}, {"oplus", 0x2295},
    {"or", 0x2228}, {"ordf", 0xAA}, {"ordm", 0xBA}, {"oslash", 0xF8}, {"otilde", 0xF5}, {"otimes", 0x2297},
    {"ouml", 0xF6}, {"para", 0xB6}, {"part", 0x2202}, {"permil", 0x2030}, {"perp", 0x22A5}, {"phi", 0x3C6},
    {"pi", 0x3C0}, {"piv", 0x3D6}, {"plusmn", 0xB1}, {"pound", 0xA3}, {"prime", 0x2032}, {"prod", 0x220F},
    {"prop", 0x221D}, {"psi", 0x3C8}, {"quot", 0x22}, {"radic", 0x221A}, {"raquo", 0xBB}, {"rarr", 0x2192},
    {"rceil", 0x2309}, {"rdquo", 0x201D}, {"reg", 0xAE}, {"rfloor", 0x230B}, {"rho", 0x3C1},
    {"rsaquo", 0x203A}, {"rsquo", 0x2019}, {"sbquo", 0x201A}, {"scaron", 0x161}, {"sdot", 0x22C5},
    {"sect", 0xA7}, {"shy", 0xAD}, {"sigma", 0x3C3}, {"sigmaf", 0x3C2}, {"sim", 0x223C}, {"spades", 0x2660},
    {"sub", 0x2282}, {"sube", 0x2286}, {"sum", 0x2211}, {"sup", 0x2283}, {"sup1", 0xB9}, {"sup2", 0xB2},
    {"sup3", 0xB3}, {"supe", 0x2287}, {"szlig", 0xDF}, {"tau", 0x3C4}, {"there4", 0x2234}, {"theta", 0x3B8},
    {"thorn", 0xFE}, {"tilde", 0x2DC}, {"times", 0xD7}, {"trade", 0x2122}, {"uacute", 0xFA},
    {"uarr", 0x2191}, {"ucirc", 0xFB}, {"ugrave", 0xF9}, {"uml", 0xA8}, {"upsih", 0x3D2}, {"uuml", 0xFC},
    {"xi", 0x3BE}, {"yacute", 0xFD}, {"yen", 0xA5}, {"yuml", 0xFF}, {"zeta", 0x3B6},
}};
// clang-format on
constexpr std::size_t longestName = 6;

// A letter can take up to four bytes in UTF-8, so it can't be added as a single char.
void Append(std::string& text, char32_t letter) { text += Engine::ToUtf8(std::u32string_view(&letter, 1)); }

// Of the reference that begins at `at`: its letter, with `at` then behind it. Nothing, and `at` as it was,
// when there is none; a number that is no letter's gives an empty one.
std::optional<char32_t> ReadNumbered(std::string_view text, std::size_t& at) {
    // Skips the & and the # that the caller has seen. In a text that ends with "&#" this is
    // already its end, so each read below checks the size first.
    std::size_t digit = at + 2;
    const bool isHex = digit < text.size() && ToSmall(text[digit]) == 'x';
    if (isHex) ++digit;
    // Kept to tell "&#;" and "&#x;", which have no digits and stay text, from a number that is
    // zero.
    const std::size_t first = digit;
    char32_t letter = 0;
    for (; digit < text.size(); ++digit) {
        const char sign = ToSmall(text[digit]);
        const bool isLetterDigit = isHex && sign >= 'a' && sign <= 'f';
        if (!IsDigit(sign) && !isLetterDigit) break;
        const char32_t value = isLetterDigit ? sign - 'a' + 10 : sign - '0';
        // The cap is one above the last code point. Once reached it is never left, and 0x110000 *
        // 16 + 15 still fits 32 bits, so a long row of digits can't wrap round into a real letter.
        // For "&#x41;" the value goes 4, then 4 * 16 + 1 = 65, an A.
        letter = std::min<char32_t>(letter * (isHex ? 16 : 10) + value, 0x110000);
    }
    if (digit == first) return std::nullopt;
    // A number needs no semicolon: "&#65 b" gives an A and leaves the blank where it is. When
    // there is a semicolon, it belongs to the reference.
    at = digit < text.size() && text[digit] == ';' ? digit + 1 : digit;
    // Surrogates, 0xD800 to 0xDFFF, and the cap itself are no letters. They come out as 0, just as
    // "&#0;" does, and decoding then drops the whole reference.
    const bool isLetter = letter <= 0x10FFFF && (letter < 0xD800 || letter > 0xDFFF);
    return isLetter ? letter : 0;
}

// Unlike a number, a name must end with a semicolon: "&lt" without one stays as it is.
std::optional<char32_t> ReadNamed(std::string_view text, std::size_t& at) {
    // Room for the longest name and its semicolon, so a lone & doesn't search the rest of the
    // page. A longer name in the table needs a larger longestName too, or it is never found.
    const std::string_view rest = text.substr(at + 1, longestName + 1);
    const std::size_t end = rest.find(';');
    if (end == std::string_view::npos) return std::nullopt;
    const std::string_view name = rest.substr(0, end);
    // The binary search needs the table sorted by bytes, capitals before small letters; a name in
    // the wrong place may not be found. It stops at the first name that isn't smaller, so "am"
    // lands on "amp" and the names must still be compared.
    const auto found =
        std::lower_bound(letters.begin(), letters.end(), name,
                         [](const Named& letter, std::string_view wanted) { return letter.first < wanted; });
    if (found == letters.end() || found->first != name) return std::nullopt;
    // The end was counted from behind the &, so two more cover the & and the semicolon: for "&lt;"
    // at 0 it is 2, and the position becomes 4.
    at += end + 2;
    return found->second;
}

// The position must be that of an &, which isn't checked here; one beyond the end of the text
// makes substr throw std::out_of_range.
std::optional<char32_t> ReadReference(std::string_view text, std::size_t& at) {
    return text.substr(at + 1).starts_with('#') ? ReadNumbered(text, at) : ReadNamed(text, at);
}

}  // namespace

// Works on its own copy of the position and drops the letter: "&amp; x" from 0 gives 5. A caller
// that loops must step on by itself when it gets back the position it gave.
std::size_t EndOfReference(std::string_view text, std::size_t at) {
    ReadReference(text, at);
    return at;
}

// One pass from left to right, and what was decoded isn't read again: "&amp;lt;" becomes "&lt;"
// and not a bracket.
std::string DecodeHtml(std::string_view text) {
    std::string decoded;
    // A reference is never shorter than the UTF-8 of its letter, so this is room enough.
    decoded.reserve(text.size());
    std::size_t at = 0;
    // Two positions run along: the first byte that isn't copied yet, and the & being looked at.
    for (std::size_t sign = text.find('&'); sign != std::string_view::npos; sign = text.find('&', sign)) {
        decoded += text.substr(at, sign - at);
        at = sign;
        const auto letter = ReadReference(text, sign);
        if (!letter) {
            // Steps over the & so that the search doesn't find it again. The copy position stays
            // on it, so it goes out with the next piece or with the tail.
            ++sign;
            continue;
        }
        if (*letter != 0) Append(decoded, *letter);
        at = sign;
    }
    // The tail behind the last reference, or the whole text when there was none.
    decoded += text.substr(at);
    return decoded;
}

// Bytes can be looked at one by one, since those of longer UTF-8 letters are all 0x80 or above and
// match no case.
std::string EncodeHtml(std::string_view text) {
    std::string encoded;
    encoded.reserve(text.size());
    for (const char letter : text) {
        switch (letter) {
            // Also when it already begins a reference: "&lt;" becomes "&amp;lt;", which decodes to
            // the same text again.
            case '&': encoded += "&amp;"; break;
            case '"': encoded += "&quot;"; break;
            case '<': encoded += "&lt;"; break;
            case '>': encoded += "&gt;"; break;
            default: encoded += letter;
        }
    }
    return encoded;
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
