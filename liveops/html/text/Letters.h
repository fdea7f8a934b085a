#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// What the readers of pages and style sheets ask about letters. Names on a page are compared without regard
// to capitals of the Latin alphabet; nothing here depends on anybody's language.

// Some editors begin their files with it. It is no part of the text.
constexpr std::string_view byteOrderMark = "\uFEFF";

constexpr bool IsDigit(char letter) { return letter >= '0' && letter <= '9'; }
// The white space of markup and style sheets, which is all within ASCII.
constexpr bool IsBlank(char letter) { return letter == ' ' || (letter >= '\t' && letter <= '\r'); }
constexpr char ToSmall(char letter) {
    return letter >= 'A' && letter <= 'Z' ? static_cast<char>(letter + 32) : letter;
}

std::string ToSmall(std::string_view text);
bool EqualsIgnoringCase(std::string_view a, std::string_view b);
// Where the pattern, given in small letters, next stands at or after `from`; npos when it doesn't.
std::size_t FindIgnoringCase(std::string_view text, std::string_view pattern, std::size_t from = 0);

std::string_view Trim(std::string_view text);
std::string_view Trim(std::string_view text, std::string_view letters);

// How many bytes of white space of any alphabet begin here: 0 for none. A text can hold more than markup
// does, such as the space that no line may break at.
std::size_t WhiteSpaceAt(std::string_view text, std::size_t at);
bool IsWhiteSpace(std::string_view text);

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
