#pragma once

#include <cstdint>
#include <string>

namespace Rivoze::Global::Scripts::Utils {

struct NumberLocalizationExtensions {
    // With the thousands apart as the player's language has it: "1,234,567" or "1.234.567".
    static std::string LocalizeIntegralNoDecimals(std::int64_t number);
};

}  // namespace Rivoze::Global::Scripts::Utils
