#pragma once

#include <concepts>
#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>

namespace Engine {

// A format that makes no sense, or that asks for what isn't there.
class FormatError : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

// A number on its way into a text, by its decimal digits: 7 of a float and 15 of a double are to be trusted,
// so that 0.15f reads 0.15.
struct Number {
    template <std::integral T>
    requires(!std::same_as<T, bool>) Number(T value)
        : Number(value < 0, value < 0 ? 0 - static_cast<std::uint64_t>(value) : value,
                 static_cast<std::make_unsigned_t<T>>(value)) {}
    Number(float value) : Number(value, 7) {}
    Number(double value) : Number(value, 15) {}

    bool isNegative = false;
    std::string digits;      // from the first that isn't 0 to the last; none for 0
    int whole = 0;           // how many of them stand before the point; below 0 when noughts follow it first
    int precision = 0;       // of fractions; whole numbers have none
    std::uint64_t bits = 0;  // of whole numbers, as hexadecimal shows them
    std::string_view name;   // of what has no digits: "NaN", "Infinity"

private:
    Number(bool isNegative, std::uint64_t size, std::uint64_t bits);
    Number(double value, int precision);
};

// Writes a number as the format asks:
//
//     none    as short as it goes: 12, 0.5, 1E+15
//     D2, X2  whole, with at least so many digits, decimal or hexadecimal
//     F1, N1  with so many decimals, N also in groups of thousands; F and N alone give two
//     00.0#   place by place: a 0 always stands there, a # only when it says something
//
// Halves are rounded away from zero. With a language's tag ("de", "pt-BR") the signs between the digits are
// those that its people expect, without one those that machines read. Throws FormatError.
std::string FormatNumber(Number number, std::string_view format = {}, std::string_view language = {});

}  // namespace Engine
