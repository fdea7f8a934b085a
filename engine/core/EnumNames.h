#pragma once

#include <array>
#include <optional>
#include <string_view>
#include <type_traits>

namespace Engine {
namespace Detail {

// The compiler spells a template's arguments out in a function's name: "... value = Color::Red; ...".
template <auto value>
constexpr std::string_view Spelled() {
    constexpr std::string_view text = __PRETTY_FUNCTION__;
    constexpr std::string_view mark = "value = ";
    const std::size_t from = text.find(mark) + mark.size();
    std::string_view name = text.substr(from, text.find_first_of(";]", from) - from);
    // A number in brackets is spelled where no enumerator has the value.
    if (name.front() == '(') return {};
    if (const std::size_t colon = name.rfind(':'); colon != name.npos) name.remove_prefix(colon + 1);
    return name;
}

template <class E, int from, int count>
constexpr auto SpelledRange() {
    return []<int... i>(std::integer_sequence<int, i...>) {
        return std::array<std::string_view, count>{Spelled<static_cast<E>(from + i)>()...};
    }
    (std::make_integer_sequence<int, count>());
}

constexpr int lowestEnumValue = -1;
constexpr int enumValues = 130;

template <class E>
constexpr auto enumNames = SpelledRange<E, lowestEnumValue, enumValues>();

// A class's own name, without what it stands in.
template <class T>
constexpr std::string_view SpelledType() {
    constexpr std::string_view text = __PRETTY_FUNCTION__;
    constexpr std::string_view mark = "T = ";
    constexpr std::size_t from = text.find(mark) + mark.size();
    constexpr std::string_view path = text.substr(from, text.find_first_of("];", from) - from);
    return path.substr(path.rfind(':') + 1);
}

}  // namespace Detail

// Files, logs and stored values write enumerators by name. These read the names from the code itself, for
// values from -1 to 128.
template <class E>
constexpr std::string_view NameOf(E value) {
    const int place = static_cast<int>(value) - Detail::lowestEnumValue;
    return place < 0 || place >= Detail::enumValues ? std::string_view() : Detail::enumNames<E>[place];
}

template <class E>
constexpr std::optional<E> ValueNamed(std::string_view name) {
    if (name.empty()) return std::nullopt;
    for (int i = 0; i < Detail::enumValues; ++i) {
        if (Detail::enumNames<E>[i] == name) return static_cast<E>(i + Detail::lowestEnumValue);
    }
    return std::nullopt;
}

}  // namespace Engine
