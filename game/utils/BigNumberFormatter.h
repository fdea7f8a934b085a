#pragma once

#include <string>

namespace Rivoze::Global::Scripts::Utils {

// Large sums on little room: 12345 is "12.345k" or, with one decimal, "12.3k".
struct BigNumberFormatter {
    // Promised to other programs.
    static std::string Humanize(float number, bool forceUpperCase = false);
    static std::string HumanizeOneDecimal(float number, bool forceUpperCase = false);
};

}  // namespace Rivoze::Global::Scripts::Utils
