/*
 * Cuts a style sheet into rules in one pass, without copying: each rule is three views into the
 * sheet, which has to outlive them. CutIntoRules walks from sign to sign with one CssScanner,
 * which steps over addresses so that braces and semicolons in them don't count. The scanner is
 * shared with EndOfBlock because it remembers where an unclosed address was given up.
 */
#include "liveops/html/css/CssScanner.h"

#include "liveops/html/text/Letters.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// Gives the place of the closing bracket itself: 7 for "url({a});". Find then goes on behind it.
std::size_t CssScanner::SkipAddress(std::size_t at) {
    constexpr std::string_view opening = "url(";
    if (at < unclosedUntil || ToSmall(text[at]) != 'u') return at;
    if (!EqualsIgnoringCase(text.substr(at, opening.size()), opening)) return at;
    std::size_t end = at + opening.size();
    while (end < text.size() && text[end] == ' ') ++end;
    while (end < text.size() && text[end] != ')' && !IsBlank(text[end])) ++end;
    while (end < text.size() && text[end] == ' ') ++end;
    if (end < text.size() && text[end] == ')') return end;
    // An address that began before this place would run into the same end, so looking again is
    // useless.
    unclosedUntil = end;
    return at;
}

std::size_t CssScanner::Find(std::string_view signs, std::size_t from) {
    for (std::size_t at = from; at < text.size(); ++at) {
        at = SkipAddress(at);
        if (signs.find(text[at]) != std::string_view::npos) return at;
    }
    return text.size();
}

namespace {

// Where the block that is opened here is closed, with all blocks within it.
std::size_t EndOfBlock(CssScanner& scanner, std::string_view text, std::size_t opening) {
    // Counts braces: in "{a{}b}" the depth goes 1, 2, 1, 0 and the result is 5. An unclosed block
    // gives the size of the text.
    std::size_t at = opening;
    for (int depth = 1; depth > 0;) {
        at = scanner.Find("{}", at + 1);
        if (at == text.size()) break;
        depth += text[at] == '{' ? 1 : -1;
    }
    return at;
}

}  // namespace

std::vector<CssRuleText> CutIntoRules(std::string_view text) {
    std::vector<CssRuleText> rules;
    CssScanner scanner(text);
    std::string_view media;
    for (std::size_t at = 0; at < text.size();) {
        if (IsBlank(text[at])) {
            ++at;
        } else if (text[at] == '}') {
            // Rules take their own closing brace with them, so one met here ends a @media.
            media = {};
            ++at;
        } else if (text[at] == '@') {
            const std::size_t end = scanner.Find("{;", at);
            const std::string_view name = text.substr(at, end - at);
            const bool isBlock = end < text.size() && text[end] == '{';
            if (isBlock && EqualsIgnoringCase(name.substr(0, 6), "@media")) {
                media = Trim(name.substr(6));
                // Goes on inside the block, so its rules are read by this same loop.
                at = end + 1;
            } else {
                at = (isBlock ? EndOfBlock(scanner, text, end) : end) + 1;
            }
        } else {
            const std::size_t opening = scanner.Find("{}", at);
            if (opening == text.size()) break;
            if (text[opening] == '}') {
                // Text without a block is dropped, but the brace is left for the next round, where
                // it ends the @media.
                at = opening;
                continue;
            }
            // Without a closing brace the body is all the rest, and the loop ends.
            const std::size_t end = scanner.Find("}", opening + 1);
            rules.push_back(
                {text.substr(at, opening - at), text.substr(opening + 1, end - opening - 1), media});
            at = end + 1;
        }
    }
    return rules;
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
