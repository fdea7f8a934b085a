/*
 * Turns the text of a style sheet into rules in a CssData. ParseStyleSheet removes comments, has
 * the text cut into rules and hands those that apply to Feed, which reads the declarations once
 * and adds them for each selector between the commas. ReadBlock refuses selectors with states
 * other than link and hover, and ReadSelector takes the rest apart from right to left. Names of
 * properties and selectors become small letters on the way, while values are passed on with their
 * letters as written.
 */
#include "liveops/html/css/CssParser.h"

#include <algorithm>
#include <optional>
#include <vector>

#include "liveops/html/css/CssScanner.h"
#include "liveops/html/css/NameHints.h"
#include "liveops/html/css/Shorthands.h"
#include "liveops/html/text/Letters.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser::CssParser {
namespace {

std::string WithoutComments(std::string_view text) {
    std::string clean;
    clean.reserve(text.size());
    while (true) {
        const std::size_t opening = text.find("/*");
        clean += text.substr(0, opening);
        if (opening == std::string_view::npos) return clean;
        const std::size_t closing = text.find("*/", opening + 2);
        if (closing == std::string_view::npos) return clean;
        text.remove_prefix(closing + 2);
    }
}

std::uint64_t HintsOf(std::string_view elementClass) {
    if (elementClass.starts_with('#')) return HintOf(elementClass.substr(1));
    const std::size_t point = std::min(elementClass.find('.'), elementClass.size());
    const std::string_view tag = elementClass.substr(0, point);
    // Any tag asks for nothing and adds no bits; "div.name" joins those of "div" and "name".
    const bool isAnyTag = tag.empty() || tag == "*";
    return (isAnyTag ? 0 : HintOf(tag)) |
           (point == elementClass.size() ? 0 : HintOf(elementClass.substr(point + 1)));
}

// "div > ul li": what the rule is for comes last, and before it what stands around.
CssBlock ReadSelector(std::string_view selector) {
    constexpr std::string_view between = " \t\r\n\f>";
    CssBlock block;
    bool directParent = false;
    while (!selector.empty()) {
        // Without a separator find_last_of gives npos, and one more is 0: the name is then all
        // that is left.
        const std::size_t start = selector.find_last_of(between) + 1;
        std::string name(selector.substr(start));
        if (block.elementClass.empty()) {
            block.elementClass = std::move(name);
        } else {
            block.hints |= HintsOf(name);
            block.selectors.push_back({std::move(name), directParent});
        }
        selector = selector.substr(0, start);
        const std::size_t end = selector.find_last_not_of(between) + 1;
        // Looks only at the gap in front of the name just read, so it has to come before the cut
        // below. "div > ul li" gives li, with ul anywhere around it and div directly around that
        // ul.
        directParent = selector.find('>', end) != std::string_view::npos;
        selector = selector.substr(0, end);
    }
    return block;
}

// Nothing for what asks for more than a link or a pointer: a rule for what has the focus, or for a first
// line.
std::optional<CssBlock> ReadBlock(std::string_view selector) {
    std::string small = ToSmall(selector);
    std::string_view state;
    std::string_view elements = small;
    if (const std::size_t colon = small.find(':'); colon != std::string::npos && !small.starts_with("::")) {
        state = Trim(std::string_view(small).substr(colon + 1));
        elements = Trim(std::string_view(small).substr(0, colon));
        // The state is all that follows the first colon: "p:hover" passes, "a:hover span" doesn't.
        if (state != "link" && state != "hover") return std::nullopt;
    }
    if (elements.empty()) return std::nullopt;
    CssBlock block = ReadSelector(elements);
    block.hover = state == "hover";
    return block;
}

void Feed(CssData& cssData, const CssRuleText& rule) {
    // A sheet can stand in a comment of the page, for those who know no sheets.
    constexpr std::string_view around = "\r\n\t -!<>";
    const CssDeclarations properties = ParseDeclarations(rule.body);
    std::string_view selectors = rule.selectors;
    while (!selectors.empty()) {
        const std::size_t end = std::min(selectors.find(','), selectors.size());
        if (auto block = ReadBlock(Trim(selectors.substr(0, end), around))) {
            block->properties = properties;
            cssData.AddCssBlock(std::move(*block));
        }
        // The last selector has no comma behind it, and remove_prefix must not go beyond the end.
        selectors.remove_prefix(std::min(end + 1, selectors.size()));
    }
}

}  // namespace

// What a query asks for, word by word. Those for the way a screen is held are one.
bool Concerns(std::string_view query, std::string_view media) {
    if (query == "(orientation: landscape)") query = "landscape";
    if (query == "(orientation: portrait)") query = "portrait";
    // Here a query fits unless it mentions print, even one that asks for a width.
    if (media == "all") return FindIgnoringCase(query, "print") == std::string_view::npos;
    while (!query.empty()) {
        const std::size_t end = std::min(query.find(' '), query.size());
        const std::string_view word = query.substr(0, end);
        if (word == media || (media == "print" && word == "all")) return true;
        query.remove_prefix(std::min(end + 1, query.size()));
    }
    return false;
}

void ParseStyleSheet(CssData& cssData, std::string_view styleSheet, std::string_view media) {
    // Left in place, the mark would become part of the first selector.
    if (styleSheet.starts_with(byteOrderMark)) styleSheet.remove_prefix(byteOrderMark.size());
    const std::string clean = WithoutComments(styleSheet);
    const std::vector<CssRuleText> rules = CutIntoRules(clean);
    for (const CssRuleText& rule : rules) {
        if (rule.media.empty()) Feed(cssData, rule);
    }
    // Rules for a medium come second wherever they stand in the sheet, so that their values win
    // when AddCssBlock merges them with common rules for the same selector.
    for (const CssRuleText& rule : rules) {
        if (!rule.media.empty() && Concerns(rule.media, media)) Feed(cssData, rule);
    }
}

CssDeclarations ParseDeclarations(std::string_view body) {
    CssDeclarations properties;
    CssScanner scanner(body);
    for (std::size_t at = 0; at < body.size();) {
        const std::size_t end = scanner.Find(";}", at);
        const std::string_view declaration = body.substr(at, end - at);
        at = end + 1;
        // Only the first colon divides, so a value may hold more of them, as an address does.
        // Pieces without one, such as the empty one between two semicolons, are skipped.
        const std::size_t colon = declaration.find(':');
        if (colon == std::string_view::npos) continue;
        AddProperty(properties, ToSmall(Trim(declaration.substr(0, colon))),
                    Trim(declaration.substr(colon + 1)));
    }
    return properties;
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser::CssParser
