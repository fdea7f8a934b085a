/*
 * Compares, searches and trims text byte by byte, and recognises white space written in UTF-8.
 * Capitals are folded through the ToSmall for one char, which changes nothing but A to Z, so the
 * bytes of longer letters stay whole.
 */
#include "liveops/html/text/Letters.h"

#include <algorithm>

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

std::string ToSmall(std::string_view text) {
    std::string small(text);
    for (char& letter : small) letter = ToSmall(letter);
    return small;
}

bool EqualsIgnoringCase(std::string_view a, std::string_view b) {
    return std::equal(a.begin(), a.end(), b.begin(), b.end(),
                      [](char x, char y) { return ToSmall(x) == ToSmall(y); });
}

std::size_t FindIgnoringCase(std::string_view text, std::string_view pattern, std::size_t from) {
    // An iterator beyond the end would be undefined. A start right at the end is allowed.
    if (from > text.size()) return std::string_view::npos;
    // Folds the text and not the pattern, so a pattern with a capital in it never matches.
    const auto found =
        std::search(text.begin() + static_cast<std::ptrdiff_t>(from), text.end(), pattern.begin(),
                    pattern.end(), [](char x, char y) { return ToSmall(x) == y; });
    return found == text.end() ? std::string_view::npos : static_cast<std::size_t>(found - text.begin());
}

std::string_view Trim(std::string_view text) { return Trim(text, " \t\n\v\f\r"); }

std::string_view Trim(std::string_view text, std::string_view letters) {
    const std::size_t first = text.find_first_not_of(letters);
    // Nothing is left. Past this line there is a letter to keep, so the search from the back finds
    // one too.
    if (first == std::string_view::npos) return {};
    return text.substr(first, text.find_last_not_of(letters) - first + 1);
}

std::size_t WhiteSpaceAt(std::string_view text, std::size_t at) {
    // The position must lie within the text.
    const char first = text[at];
    if (static_cast<unsigned char>(first) < 0x80) return IsBlank(first) ? 1 : 0;
    // U+0085 and U+00A0, U+1680, U+2000 to U+200A, U+2028, U+2029, U+202F, U+205F and U+3000.
    const std::string_view rest = text.substr(at);
    if (rest.starts_with("\u0085") || rest.starts_with("\u00A0")) return 2;
    // The spaces that remain take three bytes each.
    if (rest.size() < 3) return 0;
    const std::string_view letter = rest.substr(0, 3);
    // UTF-8 sorts as its code points do, so a range of letters can be tested by comparing texts.
    const bool isSpace = letter == "\u1680" || (letter >= "\u2000" && letter <= "\u200A") ||
                         letter == "\u2028" || letter == "\u2029" || letter == "\u202F" ||
                         letter == "\u205F" || letter == "\u3000";
    return isSpace ? 3 : 0;
}

// True for an empty text. It moves on by whole letters, so it doesn't land inside one.
bool IsWhiteSpace(std::string_view text) {
    for (std::size_t at = 0; at < text.size();) {
        const std::size_t bytes = WhiteSpaceAt(text, at);
        if (bytes == 0) return false;
        at += bytes;
    }
    return true;
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
