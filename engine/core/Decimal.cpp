#include "engine/core/Decimal.h"

#include <charconv>
#include <cmath>
#include <stdexcept>

#include "engine/core/NumberFormat.h"

namespace Engine {

Decimal::Decimal(float value) {
    if (!(std::abs(value) < 1e9f)) throw std::out_of_range("No such decimal: " + FormatNumber(value));
    const Number number(value);
    std::from_chars(number.digits.data(), number.digits.data() + number.digits.size(), digits);
    if (number.isNegative) digits = -digits;
    places = static_cast<int>(number.digits.size()) - number.whole;
}

std::int64_t operator*(std::int64_t amount, Decimal factor) {
    __int128 product = static_cast<__int128>(amount) * factor.digits;
    for (int place = factor.places; place < 0; ++place) product *= 10;
    for (int place = factor.places; place > 0 && product != 0; --place) product /= 10;
    return static_cast<std::int64_t>(product);
}

}  // namespace Engine
