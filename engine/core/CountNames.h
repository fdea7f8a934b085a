#pragma once

#include <string_view>
#include <utility>

namespace Engine {
namespace Detail {

// The compiler spells a template's arguments out in a function's name: "... values = {Color::Red, (Color)1}".
// Up to the first that is only a number behind its type in brackets.
template <auto... values>
constexpr int CountSpelled() {
    const std::string_view text = __PRETTY_FUNCTION__;
    int count = 0;
    for (std::size_t at = text.find("values = ") + 10; text.at(at) != '('; ++at) count += text[at] == ',';
    return count;
}

}  // namespace Detail

// How many enumerators follow each other from 0 on. Cheaper to compile than their names.
template <class E>
constexpr int CountNames() {
    constexpr int most = 64;
    return []<int... i>(std::integer_sequence<int, i...>) {
        constexpr int count = Detail::CountSpelled<static_cast<E>(i)...>();
        static_assert(count > 0, "Include the header that tells the enumerators");
        return count;
    }
    (std::make_integer_sequence<int, most>());
}

}  // namespace Engine
