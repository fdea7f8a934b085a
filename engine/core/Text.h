#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace Engine {

// Texts are UTF-8 everywhere. What isn't a letter in it reads as U+FFFD, one for each broken piece, so that
// nothing that a player or a peer sends can fail here.

std::u32string ToCodePoints(std::string_view text);
std::u16string ToUtf16(std::string_view text);
std::string ToUtf8(std::u32string_view codePoints);
std::string ToUtf8(std::u16string_view units);

// The length that people and the game's rules mean: letters, not bytes.
std::size_t CountCodePoints(std::string_view text);

// As a language has it, told by its tag ("en", "pt-BR"): Turkish has two letters i. Without one the letters
// change alike everywhere.
std::string ToUpper(std::string_view text, std::string_view language = {});
std::string ToLower(std::string_view text, std::string_view language = {});
// Every word with a capital, all else small.
std::string ToTitleCase(std::string_view text, std::string_view language = {});
// One capital at the start, all else small.
std::string ToFirstUpper(std::string_view text, std::string_view language = {});

}  // namespace Engine
