#pragma once

#include "game/utils/NumberLocalizationExtensions.h"

namespace Game {

// A number as players read it: "1,234,567", or "1.234.567" in their language.
inline std::string NumberText(std::int64_t number) {
    return Rivoze::Global::Scripts::Utils::NumberLocalizationExtensions::LocalizeIntegralNoDecimals(number);
}

}  // namespace Game
