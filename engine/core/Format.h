#pragma once

#include <array>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>

#include "engine/core/EnumNames.h"
#include "engine/core/Name.h"
#include "engine/core/NumberFormat.h"

namespace Engine {

// What takes a placeholder's place: a text, a number, True or False, an enumerator's name.
class FormatArgument {
public:
    FormatArgument() = default;
    FormatArgument(std::string text) : text(std::move(text)) {}
    FormatArgument(std::string_view text) : text(text) {}
    FormatArgument(const char* text) : text(text) {}
    FormatArgument(Name name) : text(name.Text()) {}
    FormatArgument(char letter) : text(1, letter) {}
    FormatArgument(bool value) : text(value ? "True" : "False") {}
    template <class T>
    requires std::is_arithmetic_v<T> FormatArgument(T value) : number(value) {}
    template <class E>
    requires std::is_enum_v<E> FormatArgument(E value) : text(NameOf(value)) {
        if (text.empty()) number = static_cast<std::underlying_type_t<E>>(value);
    }

    std::string Text(std::string_view format, std::string_view language) const {
        return number ? FormatNumber(*number, format, language) : text;
    }

private:
    std::string text;
    std::optional<Number> number;
};

// Puts arguments into a text's placeholders: {0} stands for the first, {0,5} fills it up to five letters from
// the left and {0,-5} from the right, {0:D2} gives it a number format. {{ and }} are single braces. Throws
// FormatError for a placeholder without argument and for a lone brace.
std::string FormatList(std::string_view pattern, std::span<const FormatArgument> arguments,
                       std::string_view language = {});

// For machines, logs and keys: `Format("{0:D2} of {1}", place, count)`.
template <class... Arguments>
std::string Format(std::string_view pattern, const Arguments&... arguments) {
    return FormatList(pattern,
                      std::array<FormatArgument, sizeof...(arguments)>{FormatArgument(arguments)...});
}

// For people: numbers as the language writes them.
template <class... Arguments>
std::string FormatFor(std::string_view language, std::string_view pattern, const Arguments&... arguments) {
    return FormatList(pattern, std::array<FormatArgument, sizeof...(arguments)>{FormatArgument(arguments)...},
                      language);
}

}  // namespace Engine
