/*
 * Takes apart what stands between the angle signs, well formed or not. ReadTag splits off the name
 * and leaves the rest as a view; ReadAttributes goes through that view, and ReadValue moves their
 * shared position behind each value. Names come out in small letters, values with their entities
 * decoded.
 */
#include "liveops/html/dom/TagReader.h"

#include <algorithm>
#include <array>
#include <cstddef>

#include "liveops/html/text/Entities.h"
#include "liveops/html/text/Letters.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

// No element needs more, and each is looked for among the others.
constexpr std::size_t mostAttributes = 100;

constexpr std::array<std::string_view, 13> singleTags{"area",  "base", "basefont", "br",    "col",
                                                      "frame", "hr",   "img",      "input", "isindex",
                                                      "link",  "meta", "param"};

std::size_t SkipBlanks(std::string_view text, std::size_t at) {
    while (at < text.size() && IsBlank(text[at])) ++at;
    return at;
}

// Up to the next blank, or one of the signs.
std::size_t EndOfWord(std::string_view text, std::size_t at, std::string_view signs = {}) {
    while (at < text.size() && !IsBlank(text[at]) && signs.find(text[at]) == std::string_view::npos) ++at;
    return at;
}

// With `at` behind the value then.
std::string_view ReadValue(std::string_view text, std::size_t& at) {
    at = SkipBlanks(text, at);
    if (at == text.size()) return {};
    const char quote = text[at];
    const bool isQuoted = quote == '"' || quote == '\'';
    const std::size_t start = isQuoted ? at + 1 : at;
    // A quote that is never closed takes all the rest. For "a b" c, start is 1, end is 4 and at
    // becomes 5, behind the closing quote.
    const std::size_t end =
        isQuoted ? std::min(text.find(quote, start), text.size()) : EndOfWord(text, start);
    at = isQuoted ? std::min(end + 1, text.size()) : end;
    return text.substr(start, end - start);
}

}  // namespace

// Compares exactly, so the name must be in small letters already, as ReadTag gives it.
bool IsSingleTag(std::string_view name) {
    return std::find(singleTags.begin(), singleTags.end(), name) != singleTags.end();
}

TagText ReadTag(std::string_view content) {
    TagText tag;
    tag.isClosing = content.starts_with('/');
    if (tag.isClosing) content.remove_prefix(1);
    // Slashes and blanks at the end may be mixed: "br /" leaves br and sets closesItself.
    while (!content.empty() && (content.back() == '/' || IsBlank(content.back()))) {
        tag.closesItself |= content.back() == '/';
        content.remove_suffix(1);
    }
    const std::size_t end = EndOfWord(content, 0);
    tag.name = ToSmall(content.substr(0, end));
    // A view into content, so it must not outlive the text that was passed in.
    tag.attributes = content.substr(end);
    return tag;
}

HtmlTag::AttributeMap ReadAttributes(std::string_view text) {
    HtmlTag::AttributeMap attributes;
    for (std::size_t at = SkipBlanks(text, 0); at < text.size(); at = SkipBlanks(text, at)) {
        // Searching from the second sign gives each name at least one, even a stray =, so the loop
        // gets ahead in every round.
        const std::size_t end = EndOfWord(text, at + 1, "=");
        const std::string name = ToSmall(text.substr(at, end - at));
        at = SkipBlanks(text, end);
        std::string value;
        if (at < text.size() && text[at] == '=') value = DecodeHtml(ReadValue(text, ++at));
        // At the limit new names are dropped, but a repeated one still gets its later value.
        if (attributes.Size() < mostAttributes || attributes.Contains(name))
            attributes.Set(name, std::move(value));
    }
    return attributes;
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
