#include "liveops/html/dom/Words.h"

#include <string>

#include "liveops/html/dom/CssBox.h"
#include "liveops/html/text/Entities.h"
#include "liveops/html/text/Letters.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

// Chinese, Japanese and Korean letters, all of which take three bytes.
bool IsAsianAt(std::string_view text, std::size_t at) {
    const std::string_view letter = text.substr(at, 3);
    return letter >= "\u4E00" && letter <= "\uFA2D";
}

std::size_t NextLetter(std::string_view text, std::size_t at) {
    if (text[at] == '&') {
        if (const std::size_t end = EndOfReference(text, at); end > at) return end;
    }
    do ++at;
    while (at < text.size() && (text[at] & 0xC0) == 0x80);
    return at;
}

std::size_t SkipBlanksInLine(std::string_view text, std::size_t at) {
    while (at < text.size() && text[at] != '\n') {
        const std::size_t bytes = WhiteSpaceAt(text, at);
        if (bytes == 0) break;
        at += bytes;
    }
    return at;
}

// Behind the word that begins here. The letter that lets a line break after it is its last.
std::size_t EndOfWord(std::string_view text, std::size_t at, bool breaksAnywhere) {
    while (at < text.size() && WhiteSpaceAt(text, at) == 0) {
        const bool isLast = breaksAnywhere || text[at] == '-' || IsAsianAt(text, at);
        at = NextLetter(text, at);
        if (isLast) break;
    }
    return at;
}

}  // namespace

std::vector<CssRect> CutIntoWords(CssBox& owner, std::string_view text) {
    const std::string_view whiteSpace = owner.Get(CssProperty::WhiteSpace);
    const bool keepsSpaces = whiteSpace == "pre" || whiteSpace == "pre-wrap";
    const bool keepsLineEnds = keepsSpaces || whiteSpace == "pre-line";
    const bool breaksAnywhere = owner.Get(CssProperty::WordBreak) == "break-all";

    std::vector<CssRect> words;
    words.reserve(text.size() / 6 + 1);
    for (std::size_t at = 0; at < text.size();) {
        if (text[at] == '\r') {
            ++at;
            continue;
        }
        if (const std::size_t end = SkipBlanksInLine(text, at); end > at) {
            if (keepsSpaces) words.emplace_back(owner, std::string(text.substr(at, end - at)), false, false);
            at = end;
        } else if (text[at] != '\n') {
            const std::size_t wordEnd = EndOfWord(text, at, breaksAnywhere);
            // Only white space can stand before the first word.
            const bool spaceBefore = !keepsSpaces && words.empty() && at > 0;
            const bool spaceAfter = !keepsSpaces && wordEnd < text.size() && WhiteSpaceAt(text, wordEnd) > 0;
            words.emplace_back(owner, DecodeHtml(text.substr(at, wordEnd - at)), spaceBefore, spaceAfter);
            at = wordEnd;
        }
        if (at < text.size() && text[at] == '\n') {
            ++at;
            if (keepsLineEnds) words.emplace_back(owner, "\n", false, false);
        }
    }
    return words;
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
