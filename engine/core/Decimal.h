#pragma once

#include <cstdint>

namespace Engine {

// A bonus as people reckon it, by the seven decimal digits that a float can be trusted with: 1000 *
// Decimal(1.15f) is 1150, where the machine's own fractions would make it 1149.
class Decimal {
public:
    // Throws std::out_of_range for a billion and more, and for what is no number.
    explicit Decimal(float value);

    // What is left over of a whole is dropped.
    friend std::int64_t operator*(std::int64_t amount, Decimal factor);

private:
    std::int64_t digits = 0;
    int places = 0;  // of the digits, behind the point
};

}  // namespace Engine
