/*
 * Writes whole numbers with the digit grouping of the selected language, or of en-US while none is
 * selected.
 */
#include "game/utils/NumberLocalizationExtensions.h"

#include "engine/core/Journal.h"
#include "engine/core/NumberFormat.h"
#include "localization/Localization.h"

namespace Rivoze::Global::Scripts::Utils {

std::string NumberLocalizationExtensions::LocalizeIntegralNoDecimals(std::int64_t number) {
    // A copy, since the fallback below writes to it.
    std::string language = Vuderaz::Localization::Localization::Instance().GetSelectedLanguageId();
    if (language.empty()) {
        Engine::LogWarning("No localization ID, fallback to en-US");
        language = "en-US";
    }
    return Engine::FormatNumber(number, "N0", language);
}

}  // namespace Rivoze::Global::Scripts::Utils
