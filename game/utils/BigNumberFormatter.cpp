/*
 * Scales a number by a power of 1000 and appends the suffix for that power, in the number style of
 * the selected language. Both public calls go through Format and differ only in how many decimals
 * their pattern allows.
 */
#include "game/utils/BigNumberFormatter.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/core/NumberFormat.h"
#include "engine/core/Text.h"
#include "localization/Localization.h"

namespace Rivoze::Global::Scripts::Utils {
namespace {

// One for each power of 1000, from the sixth below 1 to the sixth above.
constexpr std::array<const char*, 13> suffixes{"f", "a", "p", "n", "μ", "m", "",
                                               "k", "M", "G", "T", "P", "E"};

std::string Format(float number, const char* format, bool forceUpperCase) {
    const std::string& language = Vuderaz::Localization::Localization::Instance().GetSelectedLanguageId();
    // Zero has no logarithm, so it is given size 0 and stays unscaled, without a suffix.
    const double size = number == 0 ? 0 : std::floor(std::log10(std::abs(number)));
    // Rounds down below 1 as well: 0.05 has size -2 and power -1, so it becomes 50 with "m".
    const int power = static_cast<int>(std::floor(size / 3));
    const float scaled = number / std::pow(10.0f, static_cast<float>(3 * power));
    const std::string text =
        Engine::FormatNumber(scaled, format, language) + suffixes[std::clamp(power + 6, 0, 12)];
    return forceUpperCase ? Engine::ToUpper(text, language) : text;
}

}  // namespace

std::string BigNumberFormatter::Humanize(float number, bool forceUpperCase) {
    return Format(number, "0.###", forceUpperCase);
}

std::string BigNumberFormatter::HumanizeOneDecimal(float number, bool forceUpperCase) {
    return Format(number, "0.#", forceUpperCase);
}

}  // namespace Rivoze::Global::Scripts::Utils
